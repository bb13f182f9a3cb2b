/*
 * Checks the chat, from the keys typed into it to its scrolling history, and the notices that tell
 * of kills. The chat tests reach the ChatSystem through the overlay's hud. One kill test uses a
 * fight scene to see when a notice appears, the other shows a notice directly to check its text
 * and its lifetime.
 */
#include "../Widgets/OverlayWorld.h"
#include "Engine/Canvas/Text/RichText.h"
#include "Game/Front/Multiplayer/Chat/ChatSystem.h"
#include "Game/Front/Multiplayer/Chat/KillMessage.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(ChatSystem, ATypedTStaysInTheField)
{
    OverlayWorld world;
    ChatSystem& chat = *world.hud.GetComponentInChildren<ChatSystem>();
    const SceneObject& field = chat.chatMessage->Object();
    EXPECT_LT(field.Position().x, 0);
    // This T opens the chat and leaves no letter behind. The T after the A is text, hence "at" and
    // not "tat".
    world.Strike(Key::T, "t");
    world.Strike(Key::A, "a");
    world.Strike(Key::T, "t");
    world.Run(0.5s);
    EXPECT_TRUE(chat.IsChatOpen());
    EXPECT_GT(field.Position().x, 0);
    EXPECT_FALSE(GameInput::IsPlayerInControl());

    world.Strike(Key::Return); // Leaves the field; an open chat sends by its button only.
    EXPECT_EQ(chat.chatMessage->Text(), "at");
    // The field has lost the focus, so T is a command again and closes the chat instead of being
    // typed.
    world.Strike(Key::T, "t");
    EXPECT_FALSE(chat.IsChatOpen());
    world.Strike(Key::Return);
    EXPECT_EQ(chat.chatMessage->Text(), "");
    EXPECT_TRUE(GameInput::IsPlayerInControl());

    world.Strike(Key::T, "t");
    // Escape has to give control back as well, here from a chat that was just opened.
    world.Strike(Key::Escape);
    EXPECT_TRUE(GameInput::IsPlayerInControl());
}

TEST(ChatSystem, TheHistoryShowsItsLastLine)
{
    OverlayWorld world;
    ChatSystem& chat = *world.hud.GetComponentInChildren<ChatSystem>();
    std::string lines;
    for (int i = 0; i < 20; i++) {
        chat.AppendMessage(std::to_string(i));
        lines += Format("{0}\n", i);
    }
    // Positions are read after a few frames, once the content has moved up for the twenty new
    // lines and the bar stands at its lower end.
    world.RunFrames(4);
    EXPECT_GT(chat.scrollbar->content->AnchoredPosition().y, 200);
    EXPECT_EQ(chat.chatHistory->text, lines);
    EXPECT_LT(chat.scrollbar->Position().y, 0.01f);
}

TEST(KillFeed, TellsWhomThePlayerKilled)
{
    GameWorld world("Samples/Fight");
    world.RunFrames(2);
    const SceneObject& list = *Scenes::FindObject("Notices")->Find("List");
    // Deals a million damage, enough to kill, and returns the number of notices one frame later.
    const auto strike = [&](const char* name, bool fromPlayer) {
        Scenes::FindObject(name)->GetComponent<Health>()->TakeDamage(1e6f, AttackType::Gun, {}, fromPlayer);
        world.RunFrames(1);
        return list.ChildCount();
    };
    // Greta's death is not the player's doing and adds nothing, so the notice found below must be
    // Boxer's.
    EXPECT_EQ(strike("Greta", false), 0);
    EXPECT_EQ(strike("Boxer", true), 1);
    EXPECT_EQ(list.GetComponentInChildren<KillMessage>()->killMessageText->text,
        "<color=red>Bruno</color> has killed <color=grey>Boxer</color><color=cyan>[Gun]</color>");
}

TEST(KillMessage, NamesBothForElevenSecondsAndReadsNoTagsInThem)
{
    OverlayWorld world;
    // The Ref turns false when the notice is destroyed, which is how its end is seen below.
    const Ref notice(world.Put("Multiplayer/Chat/KillNotice").GetComponent<KillMessage>());
    notice->ShowKillMessage("Ada", "Bruno", AttackType::Car);
    EXPECT_EQ(notice->killMessageText->text,
        "<color=red>Ada</color> has killed <color=grey>Bruno</color><color=cyan>[Car]</color>");
    // The tag in the name has to come out as plain text. If it were read as a tag, a span of the
    // finished message would carry a size.
    notice->ShowKillMessage("<size=400>Ada", "Bruno", AttackType::Gun);
    for (const auto& span : Engine::ReadRichText(notice->killMessageText->text, {}, true).spans)
        EXPECT_FALSE(span.size);
    // Looks shortly before and after eleven seconds: still there at 10.9, gone at 11.1.
    world.Run(10.9s);
    EXPECT_TRUE(notice);
    world.Run(0.2s);
    EXPECT_FALSE(notice);
}
