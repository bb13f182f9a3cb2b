/*
 * Plays short scenes on the gameplay screen and checks what the player meets there: which controls
 * show, where they lie, how keys, mouse and touch act, and when hints and counters come and go.
 * Every test builds a PlayWorld, changes the game through shared entry points such as
 * MissionController, Player, Input and Wallet, lets frames or seconds pass, and then looks objects
 * up by path. The waits belong to the checks, because the screen answers a change in later frames.
 * A pressed key or a touch that began stays down until it is released or ended, so some tests hold
 * one through many steps.
 */
#include "Game/Front/Screens/Play/GameplayWindow.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Camera.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Kit/EmptyWindow.h"
#include "Game/Front/Screens/Kit/UIButton.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayUserInterface.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Missions/Triggers/TriggerGame.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/UIVirtualButton.h"
#include "Game/Town/Shell/Controls/UIVirtualTouchZone.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/SteeringWheel.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::TouchPhase;

namespace {

// With the play screen up, and missions that do nothing by themselves.
class PlayWorld : public ScreenWorld {
public:
    explicit PlayWorld(const std::string& title = "Brevantor")
        : ScreenWorld(title)
    {
        Start();
        window = Open<GameplayWindow>();
        missions = SceneObject::Create("Missions").AddComponent<MissionController>();
        // Switched off before the first Run, so that the mission changes only when a test calls
        // SetCurrentMission or SetMissionInitialized.
        missions->SetEnabled(false);
        Run(0.5s);
    }

    // Puts the player straight into the driver's place, without the key, the sign or the entering
    // request that other tests go through. The machine stands at x = 8, which the tests with a
    // second vehicle count on for their distances.
    SceneObject& Board(const char* machine)
    {
        SceneObject& vehicle = Spawn(std::string("Vehicles/Machines/") + machine, {8, 0.2f, 0});
        RunFrames(2);
        Player::Instance->SetInsideVehicle(*vehicle.GetComponent<VehicleDriver>());
        return vehicle;
    }

    // Lists the visible controls in the fixed order of the array, each name followed by a space.
    // An expected string therefore ends in a space, and an empty one means that none of the eight
    // shows. A control outside the array goes unnoticed here.
    std::string Controls()
    {
        RunFrames(2);
        std::string shown;
        for (const char* name : {"Joystick", "Aim", "Punch", "Handcuffs", "GetOut", "Garage", "Weapons", "Characters"})
            shown += Shows(std::string("GameplayWindow/") + name) ? std::string(name) + " " : "";
        return shown;
    }

    Ref<GameplayWindow> window;
    Ref<MissionController> missions;
};

} // namespace

TEST(GameplayWindow, ControlsComeWithTheMissionsAndFitTheSituation)
{
    PlayWorld world;
    EXPECT_EQ(world.Controls(), "Joystick ");
    world.missions->SetCurrentMission(1);
    EXPECT_EQ(world.Controls(), "Joystick Punch Weapons ");
    world.missions->SetCurrentMission(2);
    // Mission and gun change together before the next look, so the longer list does not tell which
    // of the two brought a given control.
    EquippedWeapons::SetEquipedGunName("pistol");
    EXPECT_EQ(world.Controls(), "Joystick Aim Punch Handcuffs Garage Weapons Characters ");
    Input::Press(MouseButton::Right);
    EXPECT_EQ(world.Controls(), "Joystick Aim Garage Weapons ");
    EXPECT_TRUE(world.Shows("Crosshair"));
    // Released before boarding, so that the list of the seated player is not mixed with that of an
    // aiming one.
    Input::Release(MouseButton::Right);
    world.Board("SkidSteer");
    EXPECT_EQ(world.Controls(), "GetOut Garage ");
    // GetOut and Garage were the only two left in the seat, so clearing both flags has to empty
    // the list.
    world.window->allowShowGetOUTButton = world.window->allowShowGarageButton = false;
    EXPECT_EQ(world.Controls(), "");
}

TEST(GameplayWindow, NoControlLiesOnAnotherOnAnyScreen)
{
    // Whatever of its disc lies under something else.
    const auto expectFree = [](const SceneObject& control) {
        // Only the x scale is used, which supposes that a control is scaled evenly in both
        // directions.
        const Vector2 size = control.GetComponent<LayoutRect>()->Size() * control.Scale().x;
        // Probes eight points just inside the rim, at 0.48 of the shorter side from the middle. On
        // a control of 100 by 140 they lie 48 away from it, so a neighbour that covers only an
        // edge is still found.
        for (const float angle : {0, 45, 90, 135, 180, 225, 270, 315}) {
            const Vector3 way = Quaternion::Euler(0, 0, angle) * Vector3::Right() * (0.48f * std::min(size.x, size.y));
            const SceneObject* onTop =
                Engine::Pointer::ObjectAt(ScreenWorld::MiddleOf(control) + Vector2{way.x, way.y});
            // The topmost object has to belong to the control. A point where nothing is hit fails
            // as well, so a control that does not catch the pointer near its rim is also reported.
            EXPECT_TRUE(onTop && onTop->IsBelow(control))
                << control.Path() << " at " << angle << " degrees: " << (onTop ? onTop->Path() : "nothing");
        }
    };
    const auto expectAllFree = [&](const char* situation) {
        SCOPED_TRACE(situation);
        for (const auto* button : Scenes::FindAll<UIButton>())
            expectFree(button->Object());
        for (const auto* button : Scenes::FindAll<UIVirtualButton>())
            expectFree(button->Object());
        for (const auto* zone : Scenes::FindAll<UIVirtualTouchZone>())
            expectFree(zone->Object());
        // The wheel is probed at its graphic, which is a field of the component and need not be
        // the object that the component sits on.
        for (const auto* wheel : Scenes::FindAll<SteeringWheel>())
            expectFree(*wheel->steeringWheelGraphic);
    };
    // A tall screen, a 4:3 one and a wide one, since the controls have to share the room
    // differently on each.
    for (const auto [width, height] : {std::pair{540, 1200}, {1024, 768}, {1200, 540}}) {
        SCOPED_TRACE(width);
        {
            // The block ends this world before the next one is built, so that two worlds never
            // share the static instances at the same time.
            PlayWorld quarry("Glenmorvy");
            quarry.SetScreen(width, height);
            quarry.Open<MainMenuWindow>();
            expectAllFree("in the main menu");
        }
        PlayWorld world;
        world.SetScreen(width, height);
        // Fills the screen for the probe: an attempt adds Upgrades to the lower panel, and mission
        // 2 with a pistol shows seven of the eight controls that Controls() knows.
        MissionController::SetPlayerMissionsAttempts(1);
        world.missions->SetCurrentMission(2);
        EquippedWeapons::SetEquipedGunName("pistol");
        world.Open<PhoneHUD>();
        world.window->ShowMainMenuUI();
        world.Run(1s);
        expectAllFree("on foot");
        SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", {2, 0, 2});
        car.GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
        world.Run(1s);
        world.window->ShowMainMenuUI();
        world.Run(1s);
        expectAllFree("at the wheel");
    }
}

TEST(GameplayWindow, AVehicleTitleKeepsThePlayerSeatedAndOutOfTheMenuUntilMissionTwo)
{
    PlayWorld world("Glenmorvy");
    world.missions->SetCurrentMission(1);
    world.Board("SkidSteer");
    world.Run(1s);
    // G asks to get out and Tab asks for the menu. Under mission 1 neither does anything here,
    // while the same keys work further down once mission 2 is set.
    world.Press(Key::G);
    world.Press(Key::Tab);
    EXPECT_TRUE(PlayerInteraction::PlayerInVehicle());
    EXPECT_FALSE(GameManager::IsGamePaused());
    world.missions->SetCurrentMission(2);
    // The window needs frames to take in the new mission before the key arrives.
    world.RunFrames(2);
    world.Press(Key::G);
    EXPECT_FALSE(PlayerInteraction::PlayerInVehicle());
    EXPECT_TRUE(GameplayWindow::TutorialHandMovingOutVehicleButtonShowed());
    world.Press(Key::Tab);
    EXPECT_TRUE(GameManager::IsGamePaused());
}

TEST(GameplayWindow, AHandPointsAtGetOutBesideTheCarThatTheJobWants)
{
    PlayWorld world;
    world.missions->SetMissionInitialized(true);
    SceneObject& car = world.Spawn("Vehicles/Cars/RaceCar", {30, 0.2f, 0});
    // The path makes the car the goal. It stands at x = 30 and the tipper at x = 8, so the first
    // look happens 22 apart and finds no hand.
    car.AddComponent<MissionPath>();
    const SceneObject& tipper = world.Board("Tipper");
    const auto isHandShown = [&] {
        world.RunFrames(3);
        return world.Shows("Actions/GetOut/Hand");
    };
    EXPECT_FALSE(isHandShown());
    // Only the distance changes, from 22 to 7, so the hand that now appears is owed to nearness
    // alone.
    car.SetPosition(tipper.Position() + Vector3{7, 0, 0});
    EXPECT_TRUE(isHandShown());
    world.Press(Key::G);
    EXPECT_FALSE(isHandShown());
    car.GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
    EXPECT_FALSE(isHandShown());
    // Makes sure that the hand stayed away because the player sits in the wanted car, and not
    // because entering it failed.
    EXPECT_TRUE(PlayerInteraction::PlayerInVehicle());
}

TEST(GameplayWindow, AHandPointsAtGetOutWhereOnlyAWalkerCanGoOn)
{
    PlayWorld world;
    world.missions->SetMissionInitialized(true);
    const SceneObject& tipper = world.Board("Tipper");
    SceneObject& stolen = world.Spawn("Vehicles/Cars/Van", {60, 0.2f, 0});
    SceneObject& thief = world.Spawn("Characters/Pedestrian", {60, 0.2f, 5});
    world.RunFrames(2);
    // The pedestrian takes seat 0, the one the player would drive from, so this goal is a car
    // whose wheel is already taken.
    stolen.GetComponent<VehicleSync>()->RequestEntering(0, *thief.GetComponent<PlayerInteraction>(), false, true);
    SceneObject& fight = SceneObject::Create("Fight");
    fight.AddComponent<CombatZone>();
    SceneObject& place = SceneObject::Create("Place");
    place.AddComponent<MissionTarget>();
    // Four kinds of goal run through the same steps: a taken car, a fight, a bare target and a
    // person.
    for (SceneObject* goal : {&stolen, &fight, &place, &world.Spawn("Characters/Pedestrian", {60, 0.2f, -5})}) {
        SCOPED_TRACE(goal->Name());
        auto& path = goal->AddComponent<MissionPath>();
        // The far place comes first, so that the hand has to appear on approach. The 10 in the
        // check only tells 30 from 8 and does not pin down the exact limit.
        for (const float metres : {30.0f, 8.0f}) {
            goal->SetPosition(tipper.Position() + Vector3::Right() * metres);
            world.RunFrames(3);
            EXPECT_EQ(world.Shows("Actions/GetOut/Hand"), metres < 10);
        }
        // Switched off so that the next goal in the list is the only one with a live path.
        path.SetEnabled(false);
    }
}

TEST(GameplayWindow, NoHandPointsAtGetOutWhereADriverIsWelcome)
{
    PlayWorld world;
    world.missions->SetMissionInitialized(true);
    SceneObject& car = world.Spawn("Vehicles/Cars/PoliceCar", {30, 0.2f, 0});
    SceneObject& place = SceneObject::Create("Place");
    // The same 8 units at which the hand shows for a bare target in the test before, so distance
    // cannot be what keeps it away here.
    place.SetPosition(car.Position() + Vector3::Right() * 8);
    place.AddComponent<MissionTarget>();
    place.AddComponent<MissionPath>();
    auto& trigger = place.AddComponent<TriggerGame>();
    car.GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, false, true);
    // The unwelcome case runs first and proves that the hand would come in this very scene.
    // Without it, the second case could pass simply because no hand ever shows.
    for (const bool isWelcome : {false, true}) {
        trigger.checkIfPlayerInVehicle = isWelcome;
        world.RunFrames(3);
        EXPECT_EQ(world.Shows("Actions/GetOut/Hand"), !isWelcome);
    }
}

TEST(GameplayWindow, AHandPointsAtGetOutBesideTheMachineThatTheJobWantsButNotOnItsPad)
{
    PlayWorld world;
    world.missions->SetMissionInitialized(true);
    SceneObject& tipper = world.Spawn("Vehicles/Machines/Tipper", {30, 0.2f, 0});
    const SceneObject& driven = world.Board("SkidSteer");
    SceneObject::Create("Fleet").AddComponent<VehiclesController>();
    // Here the wanted machine is marked by its highlight, not by a MissionPath as the cars are.
    tipper.GetComponent<VehicleDriver>()->inGameButtonHighlight->SetActive(true);
    const auto isHandShown = [&] {
        world.RunFrames(3);
        return world.Shows("Actions/GetOut/Hand");
    };
    EXPECT_FALSE(isHandShown());
    tipper.SetPosition(driven.Position() + Vector3{7, 0, 0});
    EXPECT_TRUE(isHandShown());
    // A started hold means that the player is already getting into the machine, so the hand has to
    // go although the distance is still 7.
    HoldProgress::Current().GetInVehicleProgressValue = 0.1f;
    EXPECT_FALSE(isHandShown());
    // Back to zero first, so that the last check depends on the player having changed machines and
    // not on a hold still running.
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    tipper.GetComponent<VehicleDriver>()->TakePlayer();
    EXPECT_FALSE(isHandShown());
}

TEST(GameplayWindow, HeldKeysActOnlyWhileTheirControlShowsAndNoWindowIsOpen)
{
    PlayWorld world;
    const GameInput& input = *GameInput::Ins;
    // These keys and the right button go down once and stay down to the end. What changes below is
    // only whether the screen lets them count.
    for (const Key key : {Key::Space, Key::W, Key::Q})
        Input::Press(key);
    Input::Press(MouseButton::Right);
    world.RunFrames(2);
    EXPECT_FALSE(input.isBeatButtonHold || input.aim);
    EXPECT_TRUE(input.isMovingInput() && input.weaponWheel);
    // Nothing is pressed again: the Space that was held all along starts to count once mission 1
    // brings Punch.
    world.missions->SetCurrentMission(1);
    world.RunFrames(3);
    EXPECT_TRUE(input.isBeatButtonHold);
    // Another window on top has to cut off every held input at once, and the captured mouse with
    // it.
    world.Open<EmptyWindow>();
    EXPECT_FALSE(input.isBeatButtonHold || input.isMovingInput() || input.weaponWheel || Input::IsMouseCaptured());
    world.Press(Key::Escape);
    EXPECT_TRUE(world.Window<EmptyWindow>().IsVisible());
}

TEST(GameplayWindow, TheLowerPanelGoesWithTheFirstStepAndOffersUpgradesAfterAnAttempt)
{
    PlayWorld world;
    // Half a second after each key gives the panel time to finish coming or going before it is
    // looked at.
    const auto press = [&](Key key) {
        world.Press(key);
        world.Run(0.5s);
    };
    EXPECT_TRUE(world.Shows("GameplayWindow/Hub"));
    EXPECT_FALSE(world.Shows("GameplayWindow/Upgrades"));
    press(Key::W);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hub"));
    // Set while the panel is away, so Upgrades has to be there when Tab brings the panel back.
    MissionController::SetPlayerMissionsAttempts(1);
    press(Key::Tab);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hub") && world.Shows("GameplayWindow/Upgrades"));

    // What began to leave with the window must not finish leaving when that comes back.
    world.Open<EmptyWindow>();
    world.Open<GameplayWindow>();
    world.Run(1s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hub") && world.Shows("GameplayWindow/Upgrades"));
    press(Key::Tab);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hub") || world.Shows("GameplayWindow/Upgrades"));

    world.Open<EmptyWindow>();
    // W goes down while the other window is open and is still held on return, so the panel has to
    // leave without a fresh key press.
    Input::Press(Key::W);
    world.Open<GameplayWindow>();
    world.Run(1s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hub") || world.Shows("GameplayWindow/Upgrades")) << "He walks already.";
}

TEST(GameplayWindow, AButtonComesInTheSizeOfTheTurnedScreen)
{
    PlayWorld world;
    const SceneObject& button = world.Find("GameplayWindow/OpenHub");
    // The first size comes round again at the end, which shows that the scale returns to 1 after
    // the upright screen and does not stay at 1.4.
    for (const auto& [width, height, scale] : {std::tuple{1280, 720, 1.0f}, {720, 1280, 1.4f}, {1280, 720, 1.0f}}) {
        world.SetScreen(width, height);
        world.Run(0.5s);
        world.Press(Key::Tab); // The lower panel goes, and the button comes.
        world.Run(0.5s);
        EXPECT_TRUE(button.IsActiveInTree());
        EXPECT_FLOAT_EQ(button.LocalScale().x, scale);
        // Brings the panel back, so that the Tab of the next round hides it again and does not
        // open it.
        world.Press(Key::Tab);
    }
}

TEST(GameplayWindow, BackQuitsOnlyTwiceInARowOnTheLowerPanel)
{
    // Built before the world, so that a request to quit has an application to land on, whose state
    // the test can read.
    Engine::Application application({.isHeadless = true});
    PlayWorld world;
    world.Press(Key::Escape);
    EXPECT_EQ(world.TextOf("Hub/Toast"), "Press BACK again to exit");
    // Longer than the first press stays valid, so the next Escape counts as a first one again.
    world.Run(2.5s);
    EXPECT_FALSE(world.Shows("Hub/Toast"));
    world.Press(Key::Escape);
    // The step sends the lower panel away between two presses. The pair that follows then falls on
    // a screen without the panel and must not quit.
    world.Press(Key::W);
    world.Run(0.3s);
    world.Press(Key::Escape);
    world.Press(Key::Escape);
    EXPECT_TRUE(world.window->IsVisible());
    world.Press(Key::Tab);
    world.Press(Key::Escape);
    EXPECT_FALSE(application.IsQuitting());
    // After 1.5 seconds the second press still counts, whereas the 2.5 seconds above were too
    // long. The limit lies between the two.
    world.Run(1.5s);
    world.Press(Key::Escape);
    EXPECT_TRUE(application.IsQuitting());
}

TEST(GameplayWindow, TheMouseIsCapturedOnlyByADragThatBeganOnNoControl)
{
    PlayWorld world;
    // Reports whether the drag captured the mouse. The press alone must not do so, only the 40
    // pixels of movement after it, and the release has to give the mouse back each time.
    const auto drag = [&](Vector2 from) {
        Input::MoveMouse(from);
        Input::Press(MouseButton::Left);
        world.RunFrames(2);
        EXPECT_FALSE(Input::IsMouseCaptured());
        Input::MoveMouseBy({40, 0});
        world.RunFrames(2);
        const bool wasCaptured = Input::IsMouseCaptured();
        Input::Release(MouseButton::Left);
        world.RunFrames(2);
        EXPECT_FALSE(Input::IsMouseCaptured());
        return wasCaptured;
    };
    EXPECT_FALSE(drag(ScreenWorld::MiddleOf(world.Find("Hub/Store"))));
    EXPECT_TRUE(drag({640, 400}));
}

TEST(GameplayWindow, AClickReachesTheSignOverACarUnlessAControlLiesOverIt)
{
    PlayWorld world;
    auto& sign = *world.Spawn("Vehicles/Cars/Hatchback", {2, 0, 2}).GetComponentInChildren<ButtonVehicle>(true);
    world.Run(1s);
    sign.ChangeState(ButtonVehicle::ButtonState::GetIn);
    world.RunFrames(2);
    const Vector3 onScreen = CameraManager::Ins->GetActiveCamera()->WorldToScreen(sign.getInButton->Position());
    SceneObject& control = world.Find("GameplayWindow/Joystick");
    // The stick's area is stretched over the whole screen, so it covers the sign wherever the
    // camera happens to show it.
    control.GetComponent<LayoutRect>()->Fill();
    world.ClickAt({onScreen.x, onScreen.y});
    EXPECT_FALSE(ButtonVehicle::isTutorialHandShowed());
    // The area still lies on top but lets the pointer through, so the same click at the same point
    // now reaches the sign.
    control.GetComponent<Picture>()->blocksPointer = false;
    world.RunFrames(1);
    world.ClickAt({onScreen.x, onScreen.y});
    // Brake serves as proof that the player is seated. Getting in takes a while, hence the wait
    // for it.
    EXPECT_TRUE(world.RunUntil([&] { return world.Shows("Actions/Brake"); }));
}

TEST(GameplayWindow, WhoSteppedOutOfACarTapsItsSignOnAnUprightScreenToo)
{
    PlayWorld world;
    world.missions->SetCurrentMission(3);
    world.SetScreen(800, 1280);
    auto& seats = *world.Spawn("Vehicles/Cars/Hatchback", {2, 0, 2}).GetComponent<VehicleSync>();
    seats.RequestEntering(0, *Player::Instance->playerInteraction, false, true);
    world.Run(1s);
    world.Press(Key::G);
    // Stops the test here if the player never gets out, since tapping the sign means nothing while
    // he is still seated.
    ASSERT_TRUE(world.RunUntil([] { return !PlayerInteraction::PlayerInVehicle(); }));
    world.Run(2s);
    // Worked out only after the two seconds, because the camera may still move after the exit and
    // would leave an earlier point stale.
    const Vector3 sign =
        CameraManager::Ins->GetActiveCamera()->WorldToScreen(seats.buttonVehicle->getInButton->Position());
    Input::SetTouch(0, TouchPhase::Began, {sign.x, sign.y});
    world.RunFrames(2);
    EXPECT_TRUE(seats.isPlayerInside());
}

TEST(GameplayWindow, KeysAreToldInThePlayersLanguageAndNotToWhoPlaysByTouch)
{
    PlayWorld world;
    const auto& sign = *world.Spawn("Vehicles/Cars/Hatchback", {2, 0, 2}).GetComponentInChildren<ButtonVehicle>(true);
    auto& hint = world.Find("Hints/Walk");
    hint.SetActive(true);
    world.missions->SetCurrentMission(1);
    // The language changes while the window is already open, so texts on display have to follow
    // it.
    Core::Localization()->SetActiveLanguage("German");
    world.Run(1s);
    EXPECT_EQ(world.TextOf("Actions/Punch/Key/Text"), "Leertaste");
    EXPECT_EQ(world.TextOf("Hints/Walk/Text"), "Beweg dich mit dem Stick oder mit W, A, S und D.");
    EXPECT_EQ(sign.getInKey->text, "G");

    // A single touch is enough to turn the key hints off: the key label goes, the walking hint
    // drops its letters, and the sign shows a wheel in place of G.
    Input::SetTouch(0, TouchPhase::Began, {700, 400});
    world.RunFrames(2);
    EXPECT_FALSE(world.Shows("Actions/Punch/Key/Text"));
    EXPECT_EQ(world.TextOf("Hints/Walk/Text"), "Beweg dich mit dem Stick.");
    EXPECT_EQ(sign.getInKey->text, "");
    EXPECT_TRUE(sign.getInWheel->IsActiveInTree());
}

TEST(GameplayWindow, OneFingerWalksWhileAnotherLooks)
{
    PlayWorld world;
    const Vector2 stick = ScreenWorld::MiddleOf(world.Find("Joystick/Stick"));
    Input::SetTouch(0, TouchPhase::Began, stick);
    // Both fingers are down before either moves, so each has to keep to its own job by its index.
    Input::SetTouch(1, TouchPhase::Began, {700, 400});
    world.RunFrames(2);
    Input::SetTouch(0, TouchPhase::Moved, stick + Vector2{0, 60});
    Input::SetTouch(1, TouchPhase::Moved, {800, 400});
    world.RunFrames(1);
    // Read one frame after the move, since looking follows the finger's movement, while walking
    // goes on as long as the stick is held off its middle.
    EXPECT_GT(GameInput::Ins->lookDirection.x, 0);
    world.Run(1s);
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2(0, 1));
    EXPECT_GT(Player::Instance->Object().Position().Flat().Length(), 3);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hub"));
}

TEST(GameplayWindow, AFingerTurnsAsFarOnAScreenOfMorePixels)
{
    PlayWorld world;
    const auto lookAfterDrag = [&](int width, int height) {
        const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
        world.SetScreen(width, height);
        world.RunFrames(2);
        // Places are fractions of the screen, so the finger crosses a tenth of it in both runs: 96
        // pixels of 960, then 192 of 1920.
        Input::SetTouch(0, TouchPhase::Began, size * 0.6f);
        world.RunFrames(2);
        Input::SetTouch(0, TouchPhase::Moved, size * 0.7f);
        world.RunFrames(1);
        const Vector2 look = GameInput::Ins->lookDirection;
        Input::SetTouch(0, TouchPhase::Ended, size * 0.7f);
        world.RunFrames(2);
        return look;
    };
    const Vector2 usual = lookAfterDrag(960, 540);
    const Vector2 large = lookAfterDrag(1920, 1080);
    // Without this, two looks of zero would agree with each other and the comparison would prove
    // nothing.
    EXPECT_GT(usual.x, 0);
    EXPECT_NEAR(large.x, usual.x, 0.1f);
    EXPECT_NEAR(large.y, usual.y, 0.1f);
}

TEST(GameplayWindow, AThumbThatRestsOnTheAimButtonDoesNotTurnHim)
{
    for (const auto [width, height] : {std::pair{540, 1200}, {1200, 540}}) {
        SCOPED_TRACE(width);
        PlayWorld world;
        world.SetScreen(width, height);
        EquippedWeapons::SetEquipedGunName("pistol");
        world.Run(0.5s);
        const float before = Player::Instance->Object().EulerAngles().y;
        // Slightly off the middle, as a thumb would be, and never moved afterwards. Any turn would
        // have to come from that offset.
        Input::SetTouch(0, TouchPhase::Began, ScreenWorld::MiddleOf(world.Find("Actions/Aim")) + Vector2{8, -8});
        world.Run(1s);
        EXPECT_TRUE(GameInput::Ins->aim);
        // The difference is taken round the circle, so 359.8 against 0.1 counts as 0.3 degrees and
        // not as nearly a full turn.
        EXPECT_NEAR(Engine::DeltaAngle(before, Player::Instance->Object().EulerAngles().y), 0, 0.5f);
    }
}

TEST(GameplayWindow, TheWheelComesHalfASecondAfterBoardingAndDrives)
{
    PlayWorld world;
    SceneObject& vehicle = world.Board("SkidSteer");
    world.Run(0.3s);
    // He leaves 0.3 seconds after boarding, before the wheel is due. The wait that follows would
    // reveal a wheel that still came for an empty seat.
    world.Click("Actions/GetOut");
    world.Run(1s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Steering"));
    Player::Instance->SetInsideVehicle(*vehicle.GetComponent<VehicleDriver>());
    world.Run(0.6s);
    const float before = vehicle.Position().z;
    Input::SetTouch(0, TouchPhase::Began, ScreenWorld::MiddleOf(world.Find("Steering/Wheel")));
    world.Run(2s);
    EXPECT_GT(vehicle.Position().z, before + 1);
}

TEST(GameplayWindow, AHandPointsAtTheGearOfOneWhoPushesOnAgainstAWall)
{
    PlayWorld world;
    SceneObject& vehicle = world.Board("SkidSteer");
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<BoxCollider>().SetSize({20, 6, 1});
    // The wall's middle is 8 ahead and it is 1 thick, so its near face stands 7.5 from the
    // machine's position.
    wall.SetPosition(vehicle.Position() + Vector3{0, 0, 8});
    world.Run(1s);
    Input::SetTouch(0, TouchPhase::Began, ScreenWorld::MiddleOf(world.Find("Steering/Wheel")));
    world.Run(1s);
    EXPECT_FALSE(world.Shows("Steering/Gear/Hand"));
    // The finger has stayed on the wheel since it touched down, so the machine keeps pushing all
    // this time.
    world.Run(6s);
    EXPECT_TRUE(world.Shows("Steering/Gear/Hand"));
    const float before = vehicle.Position().z;
    // The finger still holds the wheel, so changing the gear alone has to send the machine
    // backwards.
    world.Click("Steering/Gear");
    world.Run(2s);
    EXPECT_FALSE(world.Shows("Steering/Gear/Hand"));
    EXPECT_LT(vehicle.Position().z, before - 1);
}

TEST(GameplayWindow, MoneyCountsUpToTheLastDigit)
{
    PlayWorld world;
    Wallet::SetMoneyAmount(1000);
    world.Run(0.2s);
    const int onTheWay = std::stoi(world.TextOf("GameplayWindow/Money"));
    // Wide bounds, because the exact figure after 0.2 seconds depends on the frames. It only has
    // to be neither the start nor the end.
    EXPECT_TRUE(onTheWay > 100 && onTheWay < 900) << onTheWay;
    // Above 16777216 a float no longer holds every whole number. This amount would come out as
    // 123456792 if the count ended in one.
    Wallet::SetMoneyAmount(123456789);
    world.Run(4s);
    EXPECT_EQ(world.TextOf("GameplayWindow/Money"), "123456789");
}

TEST(GameplayWindow, ASecondPromptGetsItsOwnFifteenSeconds)
{
    PlayWorld world;
    // Long frames keep the waits cheap: 10 seconds take 40 frames.
    world.SetFrameSeconds(0.25);
    world.window->ShowTutorialGirlPrompt("common.yes");
    world.Run(10s);
    world.window->ShowTutorialGirlPrompt("common.no");
    // The first prompt would have run out 5 seconds into this wait. The second is still up at 14
    // seconds of its own and gone at 16.
    world.Run(14s);
    EXPECT_EQ(world.TextOf("GameplayWindow/Prompt"), "No");
    world.Run(2s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Prompt"));
}

TEST(GameplayUserInterface, ShowsTheJobAndTheLoadOfItsTruck)
{
    PlayWorld world;
    auto& mission = SceneObject::Create("Haul").AddComponent<Mission>();
    mission.missionDetails.missionType = MissionTypes::TransportRubble;
    world.missions->missions = {mission};
    world.Run(0.3s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Progress"));
    world.missions->SetMissionInitialized(true);
    world.Run(0.3s);
    EXPECT_EQ(world.TextOf("GameplayWindow/Progress"), "0%");
    EXPECT_FALSE(world.Shows("GameplayWindow/Load"));
    auto& hold = *world.Board("Tipper").GetComponent<TransportingVehicleController>();
    // A load of 99.9 percent has to read 99%, so the figure is cut off and not rounded. 100% is
    // kept for a full hold.
    hold.LoadCargo(CargoKinds::Rubble, hold.MaxCargoSize() * 0.999f);
    world.Run(0.3s);
    EXPECT_EQ(world.TextOf("GameplayWindow/Load"), "99%");
}

TEST(GameplayUserInterface, TheRingStandsOverThePlayerUnlessItIsHeldBack)
{
    PlayWorld world;
    HoldProgress::Current().GetInVehicleProgressValue = 0.4f;
    // Holds the ring back for one second although the progress is already set, so it is absent at
    // 0.9 seconds and there at 1.1.
    GameplayUserInterface::DisableProgressBar(1);
    world.Run(0.9s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hold"));
    world.Run(0.2s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hold"));
    const Vector3 overHead = CameraManager::Ins->GetActiveCamera()->WorldToScreen({0, 2.7f, 0});
    EXPECT_NEAR(world.Find("Hold/Ring").Position().y, overHead.y, 10);
    EXPECT_EQ(world.Find("Hold/Ring").GetComponent<Picture>()->fillAmount, 0.4f);
}

TEST(UpgradeEffects, PlaysAtEveryRise)
{
    PlayWorld world;
    const SceneObject& sign = world.Find("GameplayWindow/Upgraded");
    // Taken before the upgrade, so that the rise is measured from where the sign rests.
    const float rest = sign.Position().y;
    UpgradeController::Instance->IncreaseUpgrade(3, 1);
    world.Run(0.3s);
    EXPECT_GT(sign.Position().y, rest + 20);
}
