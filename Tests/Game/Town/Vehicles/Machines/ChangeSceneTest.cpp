/*
 * Sends the player through a trigger at the edge of one scene and checks where he arrives in the
 * next and what comes with him. Border opens the first scene and lets it settle, and Cross holds W
 * until SceneLoader reports a change and then waits for the load. The arrival markers lie at x =
 * 40 and x = -40, so the final position tells which was used.
 */
#include "Engine/Input/Input.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Shell/World/TriggerChangeScene.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct Border : GameWorld {
    Border()
        : GameWorld("Border/Shell")
    {
        Run(1s);
    }
    void Cross()
    {
        Input::Press(Key::W);
        // The limit of 150 frames lets a crossing that does not begin fail in the test's
        // expectations instead of hanging. W is released before the wait, or he would walk away
        // from the marker.
        for (int frame = 0; frame < 150 && !SceneLoader::IsChangingScene(); frame++)
            RunFrames(1);
        Input::Release(Key::W);
        Run(3s);
    }
};

} // namespace

TEST(TriggerChangeScene, BringsAWalkerToTheMarkerAskedForOrElseToTheUsualOne)
{
    // Index 1 picks the marker at 40, while 7 and -1 match none and fall back to the one at -40.
    for (const auto& [index, x] : {std::pair(1, 40.0f), {7, -40.0f}, {-1, -40.0f}}) {
        Border border;
        Scenes::FindFirst<TriggerChangeScene>()->newSceneStartingPositionIndex = index;
        border.Cross();
        EXPECT_FALSE(Scenes::Find("Border/Here") || SceneLoader::IsChangingScene());
        EXPECT_LT(Distance(Player::Instance->Object().Position(), {x, 0, 0}), 0.3f) << index;
    }
}

TEST(TriggerChangeScene, WaitsUntilAMissionsEndIsPaid)
{
    Border border;
    SceneObject::Create("Missions").AddComponent<MissionController>();
    ASSERT_TRUE(MissionOutcome::Current().Tell(true));
    Player::Instance->Teleport(Scenes::FindFirst<TriggerChangeScene>()->Object().Position());
    border.Run(0.2s);
    EXPECT_FALSE(SceneLoader::IsChangingScene());
    MissionOutcome::Current().Pay(1, 0);
    // He has been standing in the trigger all along, so the payment alone must start the change,
    // without his stepping in again.
    border.RunFrames(2);
    EXPECT_TRUE(SceneLoader::IsChangingScene());
}

TEST(TriggerChangeScene, LetsTheDriverOfACarStepOut)
{
    Border border;
    border.Spawn("Vehicles/Cars/Hatchback", {5, 0, 0})
        .GetComponent<VehicleSync>()
        ->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
    border.Run(0.5s);
    border.Cross();
    EXPECT_FALSE(Scenes::Find("Border/Here") || PlayerInteraction::PlayerInVehicle());
    EXPECT_LT(Distance(Player::Instance->Object().Position(), {40, 0, 0}), 0.3f);
}

TEST(TriggerChangeScene, CarriesTheDrivenVehicleOverAndAReloadLeavesThePlayerOnFoot)
{
    Border border;
    const Ref<VehicleDriver> vehicle = Scenes::FindFirst<VehicleDriver>();
    Player::Instance->SetInsideVehicle(*vehicle);
    border.Cross();
    ASSERT_TRUE(vehicle && vehicle->isDriverInside());
    EXPECT_EQ(vehicle->Object().Scene(), Scenes::Find("Border/There"));
    EXPECT_LT(Distance(vehicle->Object().Position(), {40, 0, 0}), 0.1f);
    // The starting position has to move along with the vehicle, or it would still name a place in
    // the scene left behind.
    EXPECT_LT(Distance(vehicle->vehicleStartingPosition, {40, 0, 0}), 0.1f);
    Input::Press(Key::W);
    border.Run(2s);
    Input::Release(Key::W);
    EXPECT_GT(vehicle->Object().Position().x, 45);

    GameManager::Ins->ReloadLevel();
    border.Run(3s);
    // The vehicle came from the earlier scene, so the reload has to remove it. The count of one
    // below rules out a second player beside the one carried over.
    EXPECT_FALSE(vehicle || PlayerInteraction::PlayerInVehicle());
    EXPECT_EQ(Scenes::FindAll<Player>().size(), 1u);
    EXPECT_LT(Distance(Player::Instance->Object().Position(), {-40, 0, 0}), 0.3f);
}
