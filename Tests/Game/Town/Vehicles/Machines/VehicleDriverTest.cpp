/*
 * Runs machines through simulated time and checks how they drive, how the player gets in and out,
 * how the camera follows and where the pads beside a parked machine lie. Control goes in as held
 * keys, fields of GameInput or direct calls on Player and VehicleDriver, and the result is read
 * from positions, speeds and flags after the run. Many durations sit just beside a limit, such as
 * 2.9 s and 3.1 s around the freeze after three seconds, so they can't be rounded. Yaw rates are
 * in degrees per second, positive to the right, and CurrentSpeed is negative in reverse.
 */
#include "MachineYard.h"

#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Pads/TriggerDrag.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {
constexpr const char* AllMachines[] = {"SkidSteer", "Crawler", "Excavator", "RoadRoller", "Tipper", "Hauler"};
}

TEST(VehicleDriver, EveryMachineReachesItsSpeedsCornersUprightAndStops)
{
    for (const char* name : AllMachines) {
        SCOPED_TRACE(name);
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Board(name);
        yard.Hold({Key::W}, 7s);
        EXPECT_NEAR(vehicle.CurrentSpeed(), vehicle.vehicleController->topSpeed, 1);
        EXPECT_NEAR(vehicle.Object().Position().x, 0, 0.2f);
        EXPECT_LT(Distance(Player::Instance->Object().Position(), vehicle.driverSeat->Position()), 0.3f);

        yard.Hold({Key::W, Key::D}, 2s);
        EXPECT_GT(vehicle.rigid->AngularVelocity().y, 25);
        EXPECT_LT(Engine::Angle(vehicle.Object().Up(), Vector3::Up()), 8);
        // The dot product with the machine's right axis is its sideways speed, which stays small
        // when the machine travels where it points.
        EXPECT_LT(std::abs(Dot(vehicle.rigid->Velocity(), vehicle.Object().Right())), 1.5f) << "It slides.";

        yard.Hold({Key::S}, 4s);
        EXPECT_NEAR(vehicle.CurrentSpeed(), -vehicle.vehicleController->reverseSpeed, 1);
        yard.Hold({Key::S, Key::D}, 1.5s);
        // Backing up with D swings the rear to the right, so the nose turns left and the yaw rate
        // is negative.
        EXPECT_LT(vehicle.rigid->AngularVelocity().y, -10);
        yard.Run(3s);
        EXPECT_NEAR(vehicle.CurrentSpeed(), 0, 0.1f);

        yard.Hold({Key::W}, 5s);
        // G lets the driver out. At 2.8 s the freeze at three seconds has not come yet, so the
        // machine must have braked to a stop by itself.
        yard.Hold({Key::G}, 2.8s);
        EXPECT_NEAR(vehicle.CurrentSpeed(), 0, 0.1f) << "It would be frozen as it rolls.";
    }
}

TEST(VehicleDriver, OnlySkidSteersAndTracksTurnOnTheSpot)
{
    for (const auto& [name, degreesASecond] :
        {std::pair("SkidSteer", 80.0f), {"Crawler", 55.0f}, {"Excavator", 45.0f}, {"Tipper", 0.0f}}) {
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Board(name);
        // No throttle is held, so the yaw comes from steering alone. The Tipper is the
        // counterexample that must not turn, and none of them may creep from the origin where it
        // was parked.
        yard.Hold({Key::A}, 3s);
        EXPECT_NEAR(vehicle.rigid->AngularVelocity().y, -degreesASecond, 6) << name;
        EXPECT_LT(vehicle.Object().Position().Length(), 0.1f) << name;
    }
}

TEST(VehicleDriver, LeavesAWallWithoutLettingGo)
{
    const auto build = [](Vector3 place, Vector3 size) {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition(place);
        wall.AddComponent<BoxCollider>().SetSize(size);
    };
    for (const char* name : {"SkidSteer", "Crawler", "Excavator"}) {
        SCOPED_TRACE(name);
        {
            MachineYard yard;
            // The wall's near face is at z = 7.5. After pushing at it for three seconds the
            // machine must turn more than 90 degrees with W still held, which makes the z of its
            // forward axis negative.
            build({0, 1, 8}, {60, 2, 1});
            const VehicleDriver& vehicle = yard.Board(name);
            yard.Hold({Key::W}, 3s);
            yard.Hold({Key::W, Key::D}, 3.5s);
            EXPECT_LT(vehicle.Object().Forward().z, 0);
        }
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Board(name);
        const float width = vehicle.Object().GetComponent<Engine::NavigationObstacle>()->size.x;
        // The walls are 1 thick and leave 0.05 on either side. With a width of 2, their centres
        // are at 1.55 and their inner faces at 1.05, so there is no room to turn.
        for (const float side : {-1.0f, 1.0f})
            build({side * (width / 2 + 0.55f), 1, 0}, {1, 2, 60});
        yard.Hold({Key::W, Key::D}, 8s);
        EXPECT_GT(vehicle.Object().Position().z, 2) << "Here it can only go ahead.";
    }
}

TEST(VehicleDriver, DrivesAlikeAtAnyFrameRate)
{
    std::vector<Vector3> ends;
    for (const double framesASecond : {30, 144}) {
        MachineYard yard;
        // The frame length is set before boarding so that the whole run uses it.
        yard.SetFrameSeconds(1 / framesASecond);
        const VehicleDriver& vehicle = yard.Board("SkidSteer");
        yard.Hold({Key::W}, 2s);
        yard.Hold({Key::W, Key::D}, 1s);
        yard.Run(2s);
        ends.push_back(vehicle.Object().Position());
    }
    // Without this check, two machines that never moved would agree perfectly.
    EXPECT_GT(ends[0].Length(), 10);
    EXPECT_LT(Distance(ends[0], ends[1]), 0.6f);
}

TEST(VehicleDriver, ClimbsAKerbAndASlopeAndHoldsThere)
{
    for (const char* name : AllMachines) {
        MachineYard yard;
        SceneObject& pavement = SceneObject::Create("Pavement");
        // The slab's top is at y = 0.12 and its edge at z = 7, which makes the kerb. The hill,
        // tilted by 10 degrees, comes out of the ground near z = 16 and goes on rising.
        pavement.SetPosition({0, 0, 25});
        pavement.AddComponent<BoxCollider>().SetSize({20, 0.24f, 36});
        SceneObject& hill = SceneObject::Create("Hill");
        hill.SetPose({0, -0.5f, 16}, Quaternion::Euler(-10, 0, 0));
        hill.AddComponent<BoxCollider>().SetSize({20, 1, 200});
        const VehicleDriver& vehicle = yard.Board(name);
        yard.Hold({Key::W}, 8s);
        // Seven seconds without keys let it come to rest on the slope. After that it may creep no
        // more than 0.02 in three seconds.
        yard.Run(7s);
        const Vector3 stopped = vehicle.Object().Position();
        EXPECT_GT(stopped.y, 1.5f) << name;
        yard.Run(3s);
        EXPECT_LT(Distance(vehicle.Object().Position(), stopped), 0.02f) << name;
    }
}

TEST(VehicleDriver, TheEngineUpgradeAddsPowerAndSpeed)
{
    for (const auto& [level, factor] : {std::pair(0, 1.005f), {1, 1.005f}, {100, 1.5f}, {200, 2.0f}}) {
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Park("SkidSteer");
        // The power is read before the player gets in, so that it is the value without the
        // upgrade's factor.
        const float authored = vehicle.vehicleController->maxPower;
        Player::Instance->SetInsideVehicle(*vehicle.Object().GetComponent<VehicleDriver>());
        UpgradeController::Instance->GetUpgrade("engine")->IncreaseUpgrade(level);
        EXPECT_FLOAT_EQ(vehicle.vehicleController->maxPower, authored * factor);
        yard.Hold({Key::W}, 4s);
        // Speed grows with the square root of power. At level 200 the factor is 2, so the machine
        // reaches about 1.41 times topSpeed, while levels 0 and 1 share a factor that hardly
        // shows.
        EXPECT_NEAR(vehicle.CurrentSpeed(), vehicle.vehicleController->topSpeed * std::sqrt(factor), 1);
    }
}

TEST(VehicleDriver, TakesTheKeysBeforeTheWheelOnTheScreenAndNothingInAPause)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Board("Tipper");
    const VehicleController::Inputs& input = vehicle.vehicleController->input;
    GameInput& screen = *GameInput::Ins;
    screen.steerValue = 0.4f;
    screen.gear = -1;
    yard.RunFrames(1);
    // The wheel has a steering value and a reverse gear, but neither counts until it is held.
    EXPECT_FALSE(vehicle.IsThrottle() || vehicle.IsBraking());
    screen.isSteeringWheelHold = true;
    yard.RunFrames(1);
    EXPECT_TRUE(vehicle.IsBraking());
    screen.gear = 1;
    yard.Run(1s);
    EXPECT_TRUE(vehicle.IsThrottle());
    EXPECT_EQ(input.steering, 0.4f);
    yard.Hold({Key::Left}, 0.02s);
    // Hold releases the key without running another frame, so the input still shows the key's full
    // left instead of the wheel's 0.4.
    EXPECT_EQ(input.steering, -1);

    Engine::Hold pause;
    pause.Take(GameManager::Pause());
    yard.RunFrames(1);
    // The position is taken one frame into the pause, once it has taken effect.
    const Vector3 paused = vehicle.rigid->Position();
    yard.Run(1s);
    EXPECT_FALSE(vehicle.IsThrottle());
    EXPECT_LT(Distance(vehicle.rigid->Position(), paused), 0.05f);
    pause.LetGo();
    yard.Run(1s);
    // The wheel is still held in forward gear, so the machine drives off again with no new input.
    EXPECT_GT(vehicle.CurrentSpeed(), 5);
}

TEST(VehicleDriver, FreezesThreeSecondsAfterThePlayerHasLeftUnlessHeComesBack)
{
    MachineYard yard;
    VehicleDriver& vehicle = yard.Board("SkidSteer");
    const auto* engine = vehicle.Object().GetComponentInChildren<AudioSource>();
    EXPECT_EQ(VehicleDriver::CurrentVehicleDriver(), &vehicle);
    EXPECT_GT(engine->volume, 0);
    Settings::SetAudioEnabled(false);
    yard.RunFrames(1);
    EXPECT_EQ(engine->volume, 0);

    vehicle.DriverExit();
    EXPECT_FALSE(VehicleDriver::CurrentVehicleDriver() || PlayerInteraction::PlayerInVehicle()
        || Player::Instance->isInsideVehicle());
    EXPECT_NEAR(Player::Instance->Object().Position().x, -3, 0.1f);
    yard.Run(2s);
    EXPECT_FALSE(engine->IsPlaying());
    // He returns two seconds after leaving, and the two seconds of driving that follow run past
    // the moment when the freeze would have come. Reaching speed shows that it was called off.
    Player::Instance->SetInsideVehicle(vehicle);
    yard.Hold({Key::W}, 2s);
    EXPECT_GT(vehicle.CurrentSpeed(), 20);

    // The count begins anew with this exit. At 2.9 s the body is still simulated, and 0.2 s later
    // it is kinematic.
    yard.Hold({Key::G}, 2.9s);
    EXPECT_FALSE(vehicle.isDriverInside() || vehicle.rigid->IsKinematic());
    EXPECT_NEAR(vehicle.CurrentSpeed(), 0, 0.1f);
    yard.Run(0.2s);
    EXPECT_TRUE(vehicle.rigid->IsKinematic());
}

TEST(VehicleDriver, TheCameraGlidesInAndOutWithThePlayer)
{
    MachineYard yard;
    VehicleDriver& vehicle = yard.Park("SkidSteer", {-47, 0, -48});
    yard.Run(1s);
    // He gets in at frame 10 and out at frame 80, so the loop covers the still camera, both
    // transitions and the ride between them. A step of 1 or more in a single frame counts as a
    // jump.
    for (int frame = 0; frame < 150; frame++) {
        const Vector3 before = Camera::Main()->Object().Position();
        if (frame == 10)
            Player::Instance->SetInsideVehicle(vehicle);
        if (frame == 80)
            vehicle.DriverExit();
        yard.RunFrames(1);
        EXPECT_LT(Distance(before, Camera::Main()->Object().Position()), 1) << frame;
    }
    EXPECT_FALSE(vehicle.isDriverInside());
}

TEST(VehicleDriver, TheCameraGlidesFromOneMachineToTheNext)
{
    MachineYard yard;
    VehicleDriver& first = yard.Park("SkidSteer");
    VehicleDriver& next = yard.Park("Tipper", {-47, 0, -48});
    yard.Run(1s);
    Player::Instance->SetInsideVehicle(first);
    yard.Run(1s);
    // The first machine is set down 5 from the next one with the player aboard, and the three
    // seconds let the camera catch up before its steps are measured.
    first.SetPositionAndRotation({-42, 0, -48}, {});
    yard.Run(3s);
    for (int frame = 0; frame < 60; frame++) {
        const Vector3 before = Camera::Main()->Object().Position();
        // He is taken over straight from the first machine, without stepping out in between.
        if (frame == 0)
            next.TakePlayer();
        yard.RunFrames(1);
        EXPECT_LT(Distance(before, Camera::Main()->Object().Position()), 1) << frame;
    }
}

TEST(VehicleDriver, HeHopsIntoTheSeatUnlessHeComesFromAfar)
{
    for (const auto& [place, isInTheAir] : {std::pair(Vector3{-3, 0, 0}, true), {{-40, 0, 0}, false}}) {
        MachineYard yard;
        VehicleDriver& vehicle = yard.Park("Excavator");
        Player::Instance->Teleport(place);
        yard.Run(0.2s);
        Player::Instance->SetInsideVehicle(vehicle);
        yard.Run(0.2s);
        const auto toSeat = [&] {
            return Distance(Player::Instance->Object().Position(), vehicle.driverSeat->Position());
        };
        // From 3 away he is still on his way to the seat after 0.2 s, whereas from 40 away he is
        // already in it. After another 0.4 s both must be seated.
        EXPECT_EQ(toSeat() > 0.5f, isInTheAir);
        yard.Run(0.4s);
        EXPECT_LT(toSeat(), 0.1f);
    }
}

TEST(VehicleDriver, TheCameraLooksBackOnAJourneyBackOnly)
{
    MachineYard yard;
    yard.Board("SkidSteer");
    // These are stages of one continuous drive, so their order matters. Four seconds of S include
    // the braking and leave the camera looking ahead, seven turn it round, and one second of W
    // brings it back.
    for (const auto& [key, seconds, isAhead] :
        {std::tuple(Key::W, 1, true), {Key::S, 4, true}, {Key::W, 1, true}, {Key::S, 7, false}, {Key::W, 1, true}}) {
        yard.Hold({key}, std::chrono::seconds(seconds));
        EXPECT_EQ(Camera::Main()->Object().Forward().z > 0, isAhead) << seconds;
    }
}

TEST(VehicleDriver, RightIsRightInThePictureWhicheverWayTheCameraLooks)
{
    for (const char* machine : {"SkidSteer", "Tipper"}) {
        for (const auto& [pedal, seconds] : {std::pair(Key::W, 2), {Key::S, 2}, {Key::S, 7}}) {
            MachineYard yard;
            const SceneObject& vehicle = yard.Board(machine).Object();
            yard.Hold({pedal}, std::chrono::seconds(seconds));
            const Vector3 begun = vehicle.Position();
            // The camera's right is taken before the bend begins, because the camera turns along
            // with the machine.
            const Vector3 right = Camera::Main()->Object().Right();
            yard.Hold({pedal, Key::D}, 1.5s);
            EXPECT_GT(Dot(vehicle.Position() - begun, right), 0.5f) << machine << " after " << seconds;
        }
    }
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Board("Tipper");
    // Eight seconds are longer than the camera needs to turn round on a straight way back. The
    // bend begun with D must keep its direction all the same, and A takes the other side only
    // after D has been let go.
    yard.Hold({Key::S, Key::D}, 8s);
    EXPECT_LT(vehicle.rigid->AngularVelocity().y, -10) << "He holds the same bend.";
    yard.Hold({Key::S}, 0.1s);
    yard.Hold({Key::S, Key::A}, 2s);
    EXPECT_GT(vehicle.rigid->AngularVelocity().y, 10) << "He has changed over to the other side.";
}

TEST(VehicleDriver, AnotherCharacterOrAVanishedMachineLeavesHimOnHisFeetBesideIt)
{
    // The unary plus turns each lambda into a plain function pointer, so that both fit the type of
    // the loop variable.
    for (void (*interrupt)(VehicleDriver&) : {+[](VehicleDriver&) { CharactersController::Ins->SelectCharacter(1); },
             +[](VehicleDriver& vehicle) { vehicle.Object().SetActive(false); }}) {
        MachineYard yard;
        VehicleDriver& vehicle = yard.Board("SkidSteer");
        interrupt(vehicle);
        yard.Run(0.5s);
        EXPECT_FALSE(PlayerInteraction::PlayerInVehicle() || vehicle.isDriverInside());
        EXPECT_NEAR(Player::Instance->Object().Position().x, -3, 0.1f);
        // Walking on shows that the keys move him again and are not left with the machine.
        yard.Hold({Key::W}, 1s);
        EXPECT_GT(Player::Instance->Object().Position().z, 3);
    }
}

TEST(VehicleDriver, HeStepsOutWhereHeIsNotShutIn)
{
    MachineYard yard;
    yard.Board("SkidSteer");
    SceneObject& wall = SceneObject::Create("Wall");
    // The wall spans x from -4.8 to -4.4, so the usual place at x = -3 is free but closed in
    // between wall and machine. He has to come out on the other side, at x = 3.
    wall.SetPosition({-4.6f, 1, 0});
    wall.AddComponent<BoxCollider>().SetSize({0.4f, 2, 8});
    Player::Instance->playerInteraction->GetOutVehicle();
    EXPECT_NEAR(Player::Instance->Object().Position().x, 3, 0.1f);
}

TEST(VehicleDriver, WhoStepsOutLooksAhead)
{
    MachineYard yard;
    ThirdPersonController& view = *Player::Instance->thirdPersonController;
    // He looks sideways before he gets in. The machine faces yaw 0, so his view afterwards must
    // come from its heading and not from what he had before.
    view.SetLookYaw(90);
    yard.Board("SkidSteer");
    Player::Instance->playerInteraction->GetOutVehicle();
    EXPECT_EQ(view.LookYaw(), 0);
}

TEST(VehicleDriver, OneWhoDiesAtTheWheelStaysInHisSeatAndThenDropsBesideIt)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Board("SkidSteer");
    const Health& health = *Player::Instance->healthModule;
    const auto hips = [&] { return health.ragdollMainRigidbody->Position(); };
    // The hips are measured in the machine's own space, since it may roll on after his death while
    // he stays in the seat.
    const Vector3 seated = vehicle.Object().ToLocal(hips());
    // W stays down to the end, so the stop at 1.8 s also shows that a dead driver gives no
    // throttle.
    Input::Press(Key::W);
    Player::Instance->healthModule->TakeDamage(1000, AttackType::Gun, {}, false);
    yard.Run(1.8s);
    EXPECT_LT(Distance(vehicle.Object().ToLocal(hips()), seated), 0.2f);
    EXPECT_NEAR(vehicle.CurrentSpeed(), 0, 0.1f);
    yard.Run(1.1s);
    EXPECT_LT(vehicle.Object().ToLocal(hips()).x, -2);
    EXPECT_LT(hips().y, 0.4f);
}

TEST(VehicleDriver, OneWhoLiesGetsInOnlyOnceHeStands)
{
    MachineYard yard;
    VehicleDriver& machine = yard.Park("SkidSteer", {10, 0, 0});
    Health& health = *Player::Instance->healthModule;
    health.BombExplosionAnimation();
    yard.Run(1s);
    Player::Instance->SetInsideVehicle(machine);
    EXPECT_FALSE(machine.isDriverInside());
    yard.Run(12s);
    // If he were still lying there, the second request would prove nothing, so the test ends here
    // in that case.
    ASSERT_FALSE(health.IsUnconscious());
    Player::Instance->SetInsideVehicle(machine);
    EXPECT_TRUE(machine.isDriverInside());
}

TEST(VehicleDriver, TheDriverAndThePadsGoWhereNoWallOrFenceIs)
{
    MachineYard yard;
    VehicleDriver& vehicle = yard.Board("SkidSteer");
    // The expected exit moves round the machine as the barriers add up: right at x = 3, then
    // behind at z = -4.5, ahead at z = 4.5 and at last on top at y = 2.
    struct Case {
        Vector3 barrier, size, exit;
    };
    yard.Spawn("Vehicles/Cars/Hatchback", {-3, 0, 0});
    // Each barrier stays: a house behind the parked car, a low fence with room behind it, and two walls.
    for (const auto& [barrier, size, exit] :
        {Case{{-6, 2, 0}, {4, 4, 12}, {3, 0, 0}}, {{2, 0.5f, 0}, {0.1f, 1, 12}, {0, 0, -4.5f}},
            {{0, 2, -3}, {4, 4, 0.2f}, {0, 0, 4.5f}}, {{0, 2, 3}, {4, 4, 0.2f}, {0, 2, 0}}}) {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition(barrier);
        wall.AddComponent<BoxCollider>().SetSize(size);
        Player::Instance->SetInsideVehicle(vehicle);
        yard.Run(0.2s);
        yard.Hold({Key::G}, 0.1s);
        yard.Run(1s);
        EXPECT_LT(Distance(Player::Instance->Object().Position(), exit), 0.8f) << exit.x << " " << exit.z;
        const Vector3 pad = vehicle.vehicleStats->getInButton->Position();
        // An exit on top is no place for a pad, so in the last case it is looked for on the ground
        // at the left rear.
        EXPECT_LT(Distance(pad, exit.y > 0 ? Vector3{-2.2f, 0, -1.7f} : exit), 2.5f) << exit.x << " " << exit.z;
    }
}

TEST(VehicleDriver, ItsPadsLieNeitherInAWallNorUnderAnotherMachine)
{
    for (const char* name : AllMachines) {
        SCOPED_TRACE(name);
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Board(name);
        SceneObject& container = SceneObject::Create("Container");
        // The container covers x from -4.4 to -2 along the machine's left side, where the pads
        // would otherwise lie.
        container.SetPosition({-3.2f, 1.3f, 0});
        container.AddComponent<BoxCollider>().SetSize({2.4f, 2.6f, 12});
        yard.Hold({Key::G}, 0.1s);
        const auto expectRoom = [&] {
            // The box is raised by 1 above the pads so that the ground itself does not count as an
            // obstacle.
            const Vector3 chest = vehicle.vehicleStats->vehicleButtons->Position() + Vector3::Up();
            EXPECT_FALSE(Physics::CheckBox(chest, {0.3f, 0.3f, 0.3f}, {}, Physics::QueryLayers, Triggers::Ignore));
        };
        // He is sent away first, because pads do not move while he stands by them.
        Player::Instance->Teleport({0, 0, -20});
        yard.Run(3.1s);
        expectRoom();
        // The second machine is parked right over the place just found, so the pads must move once
        // more.
        yard.Park("Crawler", vehicle.vehicleStats->vehicleButtons->Position() + Vector3::Right());
        yard.Run(1.1s);
        expectRoom();
    }
}

TEST(VehicleDriver, ItsPadsStayWhileTrafficPasses)
{
    MachineYard yard;
    const SceneObject& pads = *yard.Park("SkidSteer").vehicleStats->vehicleButtons;
    const Vector3 place = pads.Position();
    // The van appears right on the pads. Unlike a parked machine, traffic must not drive them
    // away.
    yard.Spawn("Vehicles/Traffic/Van", place);
    yard.Run(3s);
    EXPECT_LT(Distance(pads.Position(), place), 0.1f);
}

TEST(VehicleDriver, ItsPadsNeverMoveUnderHisFeet)
{
    MachineYard yard;
    const SceneObject& pads = *yard.Park("SkidSteer").vehicleStats->vehicleButtons;
    const Vector3 usual = pads.Position();
    // He stands at the mirror image of the usual place, on the machine's other side. With a Tipper
    // on the usual one, the pads must find a third place, more than 2 from both.
    const Vector3 him{-usual.x, 0, usual.z};
    Player::Instance->Teleport(him);
    yard.Park("Tipper", usual);
    yard.Run(3s);
    EXPECT_GT(Distance(pads.Position(), usual), 2);
    EXPECT_GT(Distance(pads.Position(), him), 2);
}

TEST(VehicleDriver, ItsPadsLieWhereHeCanGet)
{
    MachineYard yard;
    SceneObject::Create("Ground").AddComponent<Engine::NavigationMesh>();
    // A corner that the machine closes.
    for (const auto& [place, size] :
        {std::pair{Vector3{-6, 1, 0}, Vector3{1, 2, 9}}, {{-3.3f, 1, 4}, {5, 2, 1}}, {{-3.3f, 1, -4}, {5, 2, 1}}}) {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition(place);
        wall.AddComponent<BoxCollider>().SetSize(size);
    }
    const SceneObject& pads = *yard.Park("Tipper").vehicleStats->vehicleButtons;
    // The pads have to start on the closed side, or finding them on the right later would prove
    // nothing.
    ASSERT_LT(pads.Position().x, 0);
    yard.Run(4s);
    EXPECT_GT(pads.Position().x, 0);
    // He is set down inside the closed corner. What counts is whether he can reach the pads from
    // where he is, so they return to the left.
    Player::Instance->Teleport({-4.5f, 0, 2});
    yard.Run(2s);
    EXPECT_LT(pads.Position().x, 0) << "He is in there.";
}

TEST(VehicleDriver, ItsPadsLieApartFromThoseOfOthers)
{
    MachineYard yard;
    const SceneObject& pads = *yard.Park("SkidSteer").vehicleStats->vehicleButtons;
    yard.Run(1s);
    VehicleDriver& other = yard.Park("Tipper", {-4.5f, 0, -2});
    const SceneObject& otherPads = *other.vehicleStats->vehicleButtons;
    // Turned by 180 degrees, the other machine has its pads on the side towards the first one, so
    // both sets coincide. The assertion below makes sure of that before they are given time to
    // part.
    other.SetPositionAndRotation(other.Object().Position(), Quaternion::Euler(0, 180, 0));
    ASSERT_LT(Distance(pads.Position(), otherPads.Position()), 0.5f);
    yard.Run(3s);
    EXPECT_GT(Distance(pads.Position(), otherPads.Position()), 2);
}

TEST(VehicleDriver, IsSentHomeToWhereItStandsBeforeItsFirstFrame)
{
    MachineYard yard;
    VehicleDriver& vehicle = yard.Park("SkidSteer", {20, 0, 0});
    // No frame has run since it was parked. Staying at x = 20 shows that its home is already this
    // place and not the origin.
    vehicle.SetStartingPosition();
    yard.Run(1.5s);
    EXPECT_NEAR(vehicle.Object().Position().x, 20, 0.1f);
}

TEST(VehicleDriver, GetsBackToWhereItCouldDriveWhenItIsStuck)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Board("SkidSteer");
    yard.Hold({Key::W}, 4s);
    // It is lifted by 1.2 and rolled by 90 degrees, then has two seconds to come to rest on its
    // side before its position is taken.
    vehicle.Object().SetPose(vehicle.Object().Position() + Vector3::Up() * 1.2f, Quaternion::Euler(0, 0, 90));
    yard.Run(2s);
    const Vector3 stuck = vehicle.Object().Position();
    yard.Hold({Key::W}, 5s);
    EXPECT_LT(Distance(vehicle.Object().Position(), stuck), 0.8f) << "He may be pushing at a wall.";
    // Five seconds of W alone brought no rescue. With S held after it, the machine must be moved
    // more than 3 away and stand upright within four seconds.
    yard.Hold({Key::S}, 4s);
    EXPECT_GT(Distance(vehicle.Object().Position(), stuck), 3);
    EXPECT_GT(vehicle.Object().Up().y, 0.99f);
    yard.Hold({Key::W}, 2s);
    EXPECT_GT(vehicle.CurrentSpeed(), 10);
}

TEST(VehicleDriver, MudSlowsItUntilASecondAfterItIsOut)
{
    MachineYard yard;
    SceneObject& mud = SceneObject::Create("Mud");
    auto& area = mud.AddComponent<BoxCollider>();
    area.SetTrigger(true);
    area.SetSize({100, 2, 100});
    mud.AddComponent<TriggerDrag>();
    for (const char* name : {"Tipper", "SkidSteer"}) {
        // Both machines share one yard, and the first round ends with the mud switched off.
        mud.SetActive(true);
        const VehicleDriver& vehicle = yard.Board(name);
        yard.Hold({Key::W}, 3s);
        EXPECT_GT(vehicle.CurrentSpeed(), 3) << name;
        EXPECT_LT(vehicle.CurrentSpeed(), 15) << name;
        mud.SetActive(false);
        // Switching the mud off counts as leaving it. After 0.9 s the damping is still 3, and the
        // next three seconds are enough to lose it and pass a speed of 20.
        yard.Hold({Key::W}, 0.9s);
        EXPECT_EQ(vehicle.rigid->Damping(), 3);
        yard.Hold({Key::W}, 3s);
        EXPECT_GT(vehicle.CurrentSpeed(), 20) << name;
    }
}
