#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIBaseDialog.h"

#include <string>

// A message for the player.
class UIPopup final : public UIBaseDialog {
public:
    static inline Ref<UIPopup> instance; // The first one that woke.

    Ref<Engine::Label> _messageText;
    Vector2 _bSizeDelta; // Without a text.

    // For whoever makes it visible.
    SceneEvent<> shown;

    void Show(std::string message);

    void OnWake() override;
};
