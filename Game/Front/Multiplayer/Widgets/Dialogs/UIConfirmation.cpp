/*
 * Asks a question and keeps the callback until the button is pressed; a further Show replaces
 * both.
 */
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIConfirmation.h"

#include "Engine/Types/Types.h"

#include <stdexcept>
#include <utility>

void UIConfirmation::OnWake()
{
    // Only one may exist at a time, so a second one throws.
    if (Instance)
        throw std::logic_error("Instance");
    Instance = this;
    Listen(_confirmButton->clicked, [this] { Confirm(); });
}

void UIConfirmation::Show(std::string message, std::function<void()> onConfirm)
{
    GrowWith(*_messageText, std::move(message), _bSizeDelta);
    confirmed = std::move(onConfirm);
}

void UIConfirmation::Confirm()
{
    // Emptied before the call, so the answer may itself call Show without losing the new callback.
    if (const auto answer = std::exchange(confirmed, {}))
        answer();
}

void DescribeUIConfirmation(Engine::Types& types)
{
    types.Add<UIConfirmation>("UIConfirmation")
        .Base<UIBaseDialog>()
        .Field("_messageText", &UIConfirmation::_messageText)
        .Field("_confirmButton", &UIConfirmation::_confirmButton)
        .Field("_bSizeDelta", &UIConfirmation::_bSizeDelta);
}
