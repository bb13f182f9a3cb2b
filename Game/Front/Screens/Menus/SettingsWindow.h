#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

class DynamicResolution;

// Changes the Settings, and applies them from the start of the game on.
class SettingsWindow final : public Halvern::UI::StandardWindow {
public:
    Ref<SceneObject> audioOn;
    Ref<SceneObject> audioOff;
    Ref<SceneObject> vibrationOn;
    Ref<SceneObject> vibrationOff;
    Ref<SceneObject> hqOn;
    Ref<SceneObject> hqOff;
    Ref<LayoutRect> frame;
    Ref<LayoutRect> traffic; // The last row in the frame. In a world without traffic both do without it.
    Ref<DynamicResolution> qualityResolutionLow; // Each on an object of its own.
    Ref<DynamicResolution> qualityResolutionHQ;

    void ButtonChangeAudio();
    void ButtonChangeVibration();
    void ButtonChangeHQ();
    void UpdateHQ();
    void UpdateView();

protected:
    void Initialize() override;
    void OnWillShow() override;
};
