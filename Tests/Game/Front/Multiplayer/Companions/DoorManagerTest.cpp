/*
 * Checks that a sliding door opens for characters near it and closes when the last one has gone,
 * judged by the distance between its leaves. The tests place a door, move the player by keys or by
 * teleport, and give the leaves time to slide before they measure.
 */
#include "Game/Front/Multiplayer/Companions/DoorManager.h"

#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Metres between the leaves.
float Gap(const SceneObject& door)
{
    // The leaves' origins are 1.55 apart when the door is shut, so 0 means closed; an open door
    // gives more than 2.9.
    return Distance(door.Find("LeftLeaf")->Position(), door.Find("RightLeaf")->Position()) - 1.55f;
}

} // namespace

TEST(DoorManager, TheMarketsDoorLetsARunnerInAndClosesWhenHeHasGone)
{
    ScreenWorld world;
    world.Start();
    const SceneObject& door = *world.Spawn("Town/Buildings/MarketPorch", {0, 0, 15}).Find("Door");
    Player::Instance->SetPositionAndRotation({}, {});
    world.Spawn("Town/Crate", {1, 0.5f, 8});
    world.Run(1s);
    EXPECT_NEAR(Gap(door), 0, 0.02f);

    Input::Press(Key::W);
    world.Run(2.3s);
    // The runner covers more than 12 in 2.3 seconds, so he cannot have been held up on the way.
    EXPECT_GT(Player::Instance->Object().Position().z, 12);
    world.Run(1s);
    EXPECT_GT(Gap(door), 2.9f);

    Input::Release(Key::W);
    Input::Press(Key::S);
    world.Run(5s);
    EXPECT_NEAR(Gap(door), 0, 0.02f);
}

TEST(DoorManager, StaysOpenForTheSecondOfTwoAndClosesAfterOneWhoVanishes)
{
    ScreenWorld world;
    world.Start();
    SceneObject& door = world.Spawn("Multiplayer/Companions/SlidingDoor", {0, 0, 20});
    SceneObject& other = world.Spawn("Characters/Pedestrian", {1, 0, 18});
    Player::Instance->Teleport({-1, 0, 18});
    world.Run(1s);
    // The player leaves but the pedestrian stays, so the door must not close yet.
    Player::Instance->Teleport({});
    world.Run(1s);
    EXPECT_GT(Gap(door), 2.9f);

    // A destroyed character does not walk away from the door, which must still stop counting it
    // and close.
    Destroy(&other);
    world.Run(2s);
    EXPECT_FALSE(door.GetComponent<DoorManager>()->isDoorOpen);
    EXPECT_NEAR(Gap(door), 0, 0.02f);
}

TEST(DoorManager, DoesNotCloseOnADancer)
{
    ScreenWorld world;
    world.Start();
    const SceneObject& door = world.Spawn("Multiplayer/Companions/SlidingDoor", {0, 0, 20});
    Player::Instance->Teleport({0, 0, 18});
    world.Run(1s);
    // The dancer stays in front of the door and has to count as present while the emote plays.
    Player::Instance->Object().GetComponent<EmoteWheel>()->PlayEmote("Dance", 3, false);
    world.Run(2s);
    EXPECT_GT(Gap(door), 2.9f);

    Player::Instance->Teleport({});
    world.Run(2s);
    EXPECT_NEAR(Gap(door), 0, 0.02f);
}
