/*
 * Plays the openings of Glenmorvy and Farrowind with the keys that a player would use and checks
 * that they lead into the missions. FollowArrow drives or walks the player along his hint arrow
 * until a condition of the caller holds, often that IsAtGoal finds him near the position of the
 * mission path. Between these legs the tests press keys and read the windows or the tutorial state
 * to see that the next step has come.
 */
#include "Engine/Objects/Scene.h"
#include "Engine/Store/Preferences.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Tutorials/DuskmereManager.h"
#include "Game/Screens/Menus/MainMenuWindow.h"
#include "Game/Screens/Missions/ResultsWindow.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/World/GameManager.h"
#include "Game/Vehicles/Machines/VehicleDriver.h"
#include "Game/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"
#include "Wrecker.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Of the player, or of what he drives.
bool FollowArrow(ScreenWorld& world, const std::function<bool()>& hasArrived)
{
    constexpr float fastest = 6; // Metres a second.
    // Lives outside the lambda, because it carries the position from one frame to the next.
    Vector3 before = Player::Instance->Object().Position();
    const bool arrived = world.RunUntil(
        [&] {
            const SceneObject& body = Player::Instance->Object();
            const float turn = DrivingKeys::TurnTo(body, body.Position() + Player::Instance->hintArrow->dir);
            // On foot he first turns on the spot until the arrow is less than 25 degrees off. A
            // vehicle cannot do that and has to roll in order to turn.
            const bool canGo = std::abs(turn) < 25 || PlayerInteraction::PlayerInVehicle();
            // The exchange hands out the old position and stores the new one, which gives the way
            // made in this frame. For example, 0.2 metres in 0.02 seconds is 10, above the limit,
            // so the forward key is let go until he is slower.
            const float speed = Distance(std::exchange(before, body.Position()), body.Position()) / Clock::FrameTime();
            // The difference gives 1 above 6, -1 below -6 and 0 in between; the dead zone keeps
            // him from swinging about the line.
            DrivingKeys::Hold(canGo && speed < fastest, (turn > 6) - (turn < -6));
            return hasArrived();
        },
        40);
    // Also reached when the time runs out, so that no key stays held in the steps that follow.
    DrivingKeys::Hold(0, 0);
    return arrived;
}

bool IsAtGoal(float metres)
{
    return Distance(Player::Instance->Object().Position(), MissionPath::missionPosition()) < metres;
}

} // namespace

TEST(LongBeginnings, GlenmorvyLeadsIntoTheSkidSteerThroughTheMenuToTheHut)
{
    ScreenWorld world("Glenmorvy", "FirstDay");
    world.Start();
    EXPECT_TRUE(world.Shows("GameplayWindow/Prompt"));
    ASSERT_TRUE(FollowArrow(world, [] { return IsAtGoal(0.6f); }));
    ASSERT_TRUE(world.RunUntil([&] { return world.Window<MainMenuWindow>().IsVisible(); }, 20));
    // Stops the test here if he has no machine, since the wrecker below needs its object.
    ASSERT_TRUE(VehicleDriver::CurrentVehicleDriver);

    world.Press(Key::J);
    world.Press(Key::Return);
    world.Run(2s);
    ASSERT_TRUE(MissionController::Ins->IsMissionInitialized());
    Wrecker wrecker(VehicleDriver::CurrentVehicleDriver->Object(), *DemolitionBuilding::CurrentDemolitionBuilding);
    // The wrecker has to be steered anew in each frame; the results window ends the work, or the
    // limit of 180 seconds fails it.
    EXPECT_TRUE(world.RunUntil(
        [&] {
            wrecker.Steer();
            return world.Window<ResultsWindow>().IsVisible();
        },
        180));
}

TEST(LongBeginnings, FarrowindLeadsFromTheFirstDriveToTheFirstMission)
{
    ScreenWorld world("Farrowind", "FirstShift");
    world.Start();
    world.Run(3s);
    ASSERT_TRUE(PlayerInteraction::PlayerInVehicle());
    ASSERT_TRUE(FollowArrow(world, [&] { return world.Shows("GameplayWindow/GetOut"); }));
    Input::Press(Key::Space);
    world.Run(2s);
    Input::Release(Key::Space);
    world.Press(Key::G);
    world.Run(3s);
    // This leg ends with a change of state and not at a place, so the state must be UseJoystick
    // when it begins, or it would end at once.
    ASSERT_TRUE(FollowArrow(world, [] { return DuskmereManager::TutorialState() != DuskmereManager::UseJoystick; }));
    world.Run(4s);
    world.Press(Key::J);
    EXPECT_TRUE(MissionController::Ins->IsMissionInitialized());
}

TEST(LongBeginnings, FarrowindsSuspectIsDraggedOutAndHandcuffed)
{
    ScreenWorld world("Farrowind", "FirstShift");
    // Set before the start, so that the world comes up past the tutorial and at the arrest.
    Preferences::SetText("TutorialState", DuskmereManager::None);
    Preferences::SetInt("CurrentMission", 2);
    world.Start();
    MissionController::Ins->ActivateMission(2);
    auto& car = *Scenes::FindObject("Missions/Arrest/Car")->GetComponent<VehicleSync>();
    // Beside the car in its own frame, whichever way it is turned.
    Player::Instance->Teleport(car.Object().ToWorld({-3, 0, 0}));
    world.Run(2s);

    // Getting into the suspect's car does not make the player its driver here: it leads to the
    // handcuff step, which is checked after the four seconds.
    Player::Instance->playerInteraction->GetInVehicle(car);
    world.Run(4s);
    EXPECT_EQ(DuskmereManager::TutorialState(), DuskmereManager::HandcuffButton);
    ASSERT_TRUE(FollowArrow(world, [] { return IsAtGoal(1.2f); }));
    Input::Press(Key::H);
    world.Run(1s);
    EXPECT_FALSE(DuskmereManager::IsTutorialActive());
    EXPECT_TRUE(GameManager::IsGameEnded());
}
