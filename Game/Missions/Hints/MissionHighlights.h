#pragma once

#include "Game/Base/Names.h"

// Keeps track of the markers that missions switch on, so that they can be switched off together. While one of these is
// enabled, each loaded scene begins with none.
class MissionHighlights final : public Component {
public:
    static SceneObject* CurrentHighlight();
    static void RegisterHighlight(SceneObject* highlight);
    static void DisableHighlights();
    // In place of the current one.
    static void ShowAsCurrentHighlight(SceneObject* highlight);
    // False when there is none.
    static bool ShowCurrentHighlight();
    static void RemoveCurrentHighlight();

    void OnWake() override;
};
