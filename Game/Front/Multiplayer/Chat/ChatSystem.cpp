/*
 * Opens and closes the chat panel by key and adds lines to its history. OnUpdate reads the keys,
 * and SetOpen changes animation, cursor and focus together. AppendMessage hands its text to a
 * routine, because the scrolling has to wait for later frames.
 */
#include "Game/Front/Multiplayer/Chat/ChatSystem.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"
#include "Game/Front/Multiplayer/Widgets/EscapeTags.h"

void ChatSystem::OnUpdate()
{
    // Loaded ahead of the key checks, as SetOpen uses it without asking.
    if (!templateSettings)
        templateSettings = SaltmireStudio::Settings::TemplateSettings::Load();
    if (!TakesKeys::Reach(KeyTaker::Play))
        return;
    if (Input::WasPressed(Key::T))
        SetOpen(!isChatOpen);
    if (!isChatOpen && Input::WasPressed(Key::Return))
        OnSend();
}

void ChatSystem::SetOpen(bool isOpen)
{
    isChatOpen = isOpen;
    Object().GetComponent<Animator>()->Play(isOpen ? "ChatIn" : "ChatOut");
    if (!templateSettings->useMobileInput)
        TPCameraController::LockCursor(false);
    // On closing, the selection is dropped only if the field holds it; another control keeps its
    // own.
    if (isOpen)
        chatMessage->BeginEdit();
    else if (chatMessage->IsSelected())
        Engine::Pointer::Select(nullptr);
}

void ChatSystem::OnSend()
{
    if (chatMessage->Text().find_first_not_of(" \t\r\n") != std::string::npos)
        chatMessage->SetText("");
}

void ChatSystem::AppendMessage(std::string message)
{
    StartRoutine(Append(std::move(message)));
}

// Takes the text by value: the routine outlives the call that started it.
Routine ChatSystem::Append(std::string message)
{
    chatHistory->text += EscapeTags(message) + "\n";
    // The history must have grown first.
    co_await NextFrame();
    co_await NextFrame();
    scrollbar->SetPosition({0, 0});
}

void DescribeChatSystem(Engine::Types& types)
{
    types.Add<ChatSystem>("ChatSystem")
        .Base<Component>()
        .Field("chatMessage", &ChatSystem::chatMessage)
        .Field("chatHistory", &ChatSystem::chatHistory)
        .Field("scrollbar", &ChatSystem::scrollbar)
        .Operation("OnSend", &ChatSystem::OnSend)
        .Operation("AppendMessage", &ChatSystem::AppendMessage);
}
