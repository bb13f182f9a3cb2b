#pragma once

#include "Engine/Canvas/Controls/Button.h"
#include "Game/Base/Names.h"
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIBaseDialog.h"

#include <functional>
#include <string>

// A question, and a button to agree.
class UIConfirmation final : public UIBaseDialog {
public:
    static inline Ref<UIConfirmation> Instance;

    Ref<Engine::Label> _messageText;
    Ref<Engine::Button> _confirmButton;
    Vector2 _bSizeDelta; // Without a text.

    // The button answers the latest question, once.
    void Show(std::string message, std::function<void()> onConfirm);

    void OnWake() override;

private:
    void Confirm();

    std::function<void()> confirmed;
};
