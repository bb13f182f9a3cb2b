/*
 * Shows a message in a popup that is reached through the first instance to wake.
 */
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIPopup.h"

#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"

void UIPopup::OnWake()
{
    if (!instance)
        instance = this;
}

void UIPopup::Show(std::string message)
{
    // Or a field behind it would keep the keyboard.
    Engine::Pointer::Select(nullptr);
    shown.Raise();
    // Grows from _bSizeDelta and not from the present size, so a short message after a long one
    // makes the popup smaller again.
    GrowWith(*_messageText, std::move(message), _bSizeDelta);
}

void DescribeUIPopup(Engine::Types& types)
{
    types.Add<UIPopup>("UIPopup")
        .Base<UIBaseDialog>()
        .Field("_messageText", &UIPopup::_messageText)
        .Field("_bSizeDelta", &UIPopup::_bSizeDelta)
        .Field("shown", &UIPopup::shown)
        .Operation("Show", &UIPopup::Show);
}
