#pragma once

#include "Game/Base/Names.h"
#include "Game/Base/Sounds.h"
#include "UI/Windows/FreeWindow.h"

namespace Halvern::UI {
class Label;
}

// The phone that rings with the next mission, or after a loss with the same one again. The answer begins it.
class PhoneHUD final : public Halvern::UI::FreeWindow, public Halvern::UI::IBackRequestHandler {
public:
    // Stored: it has rung before.
    static bool TutorialHandShowd();

    void ReceivedCall();
    void StopRingingAudio();
    void ProcessBackRequest() override { ReceivedCall(); }

    void OnDisabled() override { StopRingingAudio(); }

    Ref<SceneObject> tutorialHand; // Shows at the first call.
    Ref<Halvern::UI::Label> message;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;

private:
    SoundHandle ringing;
};
