/*
 * Checks what the results page does to a car in a running mission. A shared set-up starts the
 * screens, activates one mission and seats the player as the driver, and the tests then either win
 * at speed or blow the car up. The first looks at the car's velocity under the page, the second at
 * the number of attempts counted.
 */
#include "Engine/Physics/RigidBody.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The player sits in a car during a mission.
struct MissionDrive : ScreenWorld {
    MissionDrive()
    {
        Start();
        auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
        missions.missions = {SceneObject::Create("Mission").AddComponent<Mission>()};
        missions.ActivateMission(0);
        car = Spawn("Vehicles/Cars/Hatchback", {5, 0, -80});
        Run(0.5s);
        // Needs the car to have settled for half a second first. The 1.5 seconds afterwards let
        // the boarding finish.
        car->GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
        Run(1.5s);
    }

    Ref<SceneObject> car;
};

} // namespace

TEST(CarController, BrakesUnderTheResultsPage)
{
    MissionDrive world;
    Input::Press(Key::W);
    world.Run(3s);
    const auto& body = *world.car->GetComponent<RigidBody>();
    // W is never released, so the car has to stop under the page from more than 43 km/h against a
    // held throttle.
    ASSERT_GT(body.Velocity().Length(), 12);
    world.Window<ResultsWindow>().ShowResultPage(true);
    world.Run(2.5s);
    EXPECT_LT(body.Velocity().Length(), 0.5f);
}

TEST(VehicleHealth, AnExplosionAndMoreHitsShowOneFailedPage)
{
    MissionDrive world;
    world.car->GetComponent<VehicleHealth>()->DestroyVehicle();
    // Twelve seconds of hits carry on through his fall and death, so each of them could open a
    // further page. The attempt must still be counted once.
    for (int i = 0; i < 120; i++) {
        Player::Instance->healthModule->TakeDamage(1, AttackType::Gun, {}, false);
        world.Run(0.1s);
    }
    EXPECT_EQ(MissionController::PlayerMissionsAttempts(), 1) << "Every page counts one.";
    EXPECT_TRUE(ResultsWindow::IsShown());
}
