/*
 * Shows a message in a dialog: listeners of shown are told first, then the text is set.
 */
#include "Game/Multiplayer/Widgets/Dialogs/UIPopup.h"

#include "Engine/Types/Types.h"

void UIPopup::OnWake()
{
    // The first popup to wake stays the instance; a later one leaves it in place without an error.
    if (!instance)
        instance = this;
}

void UIPopup::Show(std::string message)
{
    shown.Raise();
    GrowWith(*_messageText, std::move(message), _bSizeDelta);
}

void DescribeUIPopup(Engine::Types& types)
{
    types.Add<UIPopup>("UIPopup")
        .Base<UIBaseDialog>()
        .Field("_messageText", &UIPopup::_messageText)
        .Field("_bSizeDelta", &UIPopup::_bSizeDelta)
        .Field("shown", &UIPopup::shown);
}
