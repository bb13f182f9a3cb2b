#include "Game/Multiplayer/Widgets/Dialogs/UIPopup.h"

#include "Engine/Types/Types.h"

void UIPopup::OnWake()
{
    if (!instance)
        instance = this;
}

void UIPopup::Show(std::string message)
{
    GrowWith(*_messageText, std::move(message), _bSizeDelta);
    shown.Raise();
}

void DescribeUIPopup(Engine::Types& types)
{
    types.Add<UIPopup>("UIPopup")
        .Base<UIBaseDialog>()
        .Field("_messageText", &UIPopup::_messageText)
        .Field("_bSizeDelta", &UIPopup::_bSizeDelta)
        .Field("shown", &UIPopup::shown);
}
