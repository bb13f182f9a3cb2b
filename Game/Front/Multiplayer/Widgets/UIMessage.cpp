/*
 * Writes a message into the label, then starts the routine that brings the toast in and takes it
 * out again.
 */
#include "Game/Front/Multiplayer/Widgets/UIMessage.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/ComeAndGo.h"

void UIMessage::ShowMessage(std::string text)
{
    messageText->text = std::move(text);
    StartRoutine(ComeAndGo(&Object(), "UIMessageIn", 3, "UIMessageOut"));
}

void DescribeUIMessage(Engine::Types& types)
{
    types.Add<UIMessage>("UIMessage")
        .Base<Component>()
        .Field("messageText", &UIMessage::messageText)
        .Operation("ShowMessage", &UIMessage::ShowMessage);
}
