/*
 * Runs the first minutes as a stored state with one routine per stage. ShowTutorial stops the
 * routine held in stage, stores the new state and starts what belongs to it; HideTutorial sets the
 * state back to None and, after the walk, schedules the missions button. Events of missions and of
 * the get-out button, windows that open, and calls from the scene drive these two. Hints and
 * button permissions live on the gameplay window, which is looked up at each use, so those calls
 * do nothing while it is missing.
 */
#include "Game/Front/Tutorials/DuskmereManager.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Characters/ChooseCharacterWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"
#include "Game/Front/Tutorials/DuskmereHints.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Controls/UIVirtualJoystick.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Machines/WayBack.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

constexpr float MissionButtonDelay = 3; // Seconds.
constexpr float LookEvery = 0.5f;
constexpr float HandcuffReach = 2.5f; // Metres.

const StoredValue<std::string> State{"TutorialState", DuskmereManager::FirstDrive};

// Each allows what those before it do.
enum class Buttons { None, Missions, Handcuffs, All };

// The levels are compared by their order: Handcuffs allows the missions, handcuff and get-out
// buttons, while garage, melee and weapon wait for All.
void Allow(Buttons buttons)
{
    auto* window = FindWindow<GameplayWindow>();
    if (!window)
        return;
    window->allowShowMissionsButton = buttons >= Buttons::Missions;
    window->allowHandcuffButton = buttons >= Buttons::Handcuffs;
    window->allowShowGarageButton = buttons == Buttons::All;
    // Nothing keeps him from boarding a car before the arrest, and he must get out for it.
    window->allowShowGetOUTButton = buttons >= Buttons::Handcuffs;
    window->allowMeleeBeatButton = window->allowWeaponButton = buttons == Buttons::All;
}

void AllowEverything()
{
    Allow(Buttons::All);
    // This flag is not part of the window, so it is cleared even when Allow finds no window and
    // returns early.
    ButtonVehicle::forceHideGetInButton() = false;
}

const DuskmereHints* Hints()
{
    const auto* window = FindWindow<GameplayWindow>();
    return window ? window->Object().GetComponent<DuskmereHints>() : nullptr;
}

// Takes a pointer to a member, so that callers can name a group without having the component,
// which may be missing.
void Switch(std::vector<Ref<SceneObject>> DuskmereHints::* group, bool isShown)
{
    if (const DuskmereHints* hints = Hints())
        SetAllActive(hints->*group, isShown);
}

void HideAllHints()
{
    for (const auto group : {&DuskmereHints::tutorialUseJoystick, &DuskmereHints::tutorialMissionButton,
             &DuskmereHints::tutorialNextMissionButton, &DuskmereHints::tutorialHandcuffButton})
        Switch(group, false);
}

UIVirtualJoystick* Joystick()
{
    return Hints() ? Hints()->joystick.Get() : nullptr;
}

void SetBackIfWedged(SceneObject& car, WayBack& wayBack)
{
    auto* controller = car.GetComponent<CarController>();
    if (!controller || !controller->Body())
        return;
    const float pedal = controller->verticalInput;
    // One signed pedal is split in two: -0.4 gives throttle 0 and brakes 0.4, and 0.7 gives
    // throttle 0.7 and brakes 0.
    const auto place = wayBack.Follow(car, {.throttle = std::max(pedal, 0.0f), .brakes = std::max(-pedal, 0.0f)});
    if (!place)
        return;
    car.SetPose(place->position, place->rotation);
    // Otherwise the car would carry the speed of the old place into the new one.
    controller->Body()->SetVelocity({});
    MakeRoomFor(car);
}

// No window counts as chosen too; otherwise the first drive would wait for a choice that nobody is
// offered.
bool IsCharacterChosen()
{
    return !FindWindow<ChooseCharacterWindow>() || !ChooseCharacterWindow::IsFirstShow();
}

} // namespace

std::string DuskmereManager::TutorialState()
{
    return State.Get();
}

void DuskmereManager::OnWake()
{
    Instance = this;
    // The state is tested first because HideTutorial gives all buttons back even when the named
    // stage is not the current one.
    Listen(MissionController::OnMissionActivatedEvent(), [this](int) {
        if (TutorialState() == MissionButton)
            HideTutorial(MissionButton);
    });
    // The event's flag is ignored: a change either way ends the drive, though only while
    // FirstDrive is the stored state.
    Listen(GameInput::OnGetOutButtonStateChanged(), [this](bool) {
        if (TutorialState() == FirstDrive)
            EndFirstDrive();
    });
}

void DuskmereManager::OnStart()
{
    if (tutorialFirstDriveCar)
        tutorialFirstDriveCar->Object().SetActive(false);
    SetActive(tutorialFirstDriveContainer, false);
    stage = StartRoutine(Resume());
    WindowWatcher::OnStart();
}

// What would end the walk or the arrest is gone after a restart, and the phone would stay silent for ever.
Routine DuskmereManager::Resume()
{
    // Hints and permissions set before the window exists would be lost.
    co_await Until([] { return FindWindow<GameplayWindow>() != nullptr; });
    // This routine itself runs under the handle, and ShowTutorial and HideTutorial stop whatever
    // it holds. Letting go of it first keeps them from stopping their own caller.
    stage = {};
    const std::string state = TutorialState();
    // A stored UseJoystick is ended here, which brings the missions button 3 seconds later; a
    // stored HandcuffButton falls back to None with all buttons free.
    if (state == FirstDrive || state == MissionButton)
        ShowTutorial(state);
    else
        HideTutorial(state);
}

void DuskmereManager::OnWindowWillShow(Halvern::UI::IWindow& window)
{
    if (dynamic_cast<PhoneHUD*>(&window))
        HideAllHints();
    // Works from any stored state, None included, so the missions stage can come back each time
    // the gameplay window opens while mission 1 is waiting.
    if (dynamic_cast<GameplayWindow*>(&window) && !GameManager::DisableTutorials() && IsWaitingAt(1))
        ShowTutorial(MissionButton);
}

void DuskmereManager::ShowTutorial(const std::string& state)
{
    // The old routine must stop before the hints are cleared, or it could wake later and switch
    // its own hint on in the new stage.
    stage.Stop();
    State.Set(state);
    HideAllHints();
    if (state == FirstDrive) {
        stage = StartRoutine(BeginFirstDrive());
    } else if (state == UseJoystick) {
        stage = StartRoutine(BeginWalk());
    } else if (state == MissionButton) {
        stage = StartRoutine(PointAtMissions());
    } else if (state == HandcuffButton) {
        Switch(&DuskmereHints::tutorialHandcuffButton, true);
        Allow(Buttons::Handcuffs);
    } else if (state == None) {
        AllowEverything();
    }
}

// The wait is not held in stage, so stopping a stage does not cancel it: when the delay is over,
// the state is shown whatever the current one is by then.
void DuskmereManager::ShowTutorialDelay(const std::string& state, float delay)
{
    StartRoutine(ShowAfter(state, delay));
}

// The state is taken by value because the routine outlives the call, and with it the caller's
// string.
Routine DuskmereManager::ShowAfter(std::string state, float delay)
{
    co_await Seconds(delay);
    ShowTutorial(state);
}

Routine DuskmereManager::BeginFirstDrive()
{
    SetActive(tutorialFirstDriveContainer, true);
    if (tutorialFirstDriveCar) {
        // Without a parent, the car stays on when a container around it is switched off at the end
        // of the drive.
        tutorialFirstDriveCar->Object().SetParent(nullptr);
        tutorialFirstDriveCar->Object().SetActive(true);
    }
    if (playerFirstTutorialPosition && CharactersController::Ins)
        CharactersController::Ins->SetPlayerPosAndRot(playerFirstTutorialPosition->Position());
    co_await Seconds(0.5);
    co_await Until(IsCharacterChosen);
    // Stays on until FirstDriveCarGetOutStage clears it; HideTutorial does not touch it.
    IndicatorHintArrow::forceShow() = true;
    Allow(Buttons::None);
    co_await Seconds(0.2);
    if (tutorialFirstDriveCar && Player::Instance)
        Player::Instance->playerInteraction->GetInVehicle(*tutorialFirstDriveCar);
    if (auto* window = FindWindow<GameplayWindow>())
        window->ShowTutorialGirlPrompt("tutorial.first_drive");
    // The button ends this routine. Who loses the car on the way has none to press, and walks the rest.
    co_await Until(PlayerInteraction::PlayerInVehicle);
    // Nor can he leave one that is wedged.
    const Ref<SceneObject> car = tutorialFirstDriveCar ? &tutorialFirstDriveCar->Object() : nullptr;
    // One WayBack serves the whole drive, as Follow is given the car and its pedals frame by
    // frame; a new one each frame would know nothing of the frames before.
    for (WayBack wayBack; PlayerInteraction::PlayerInVehicle(); co_await NextFrame()) {
        if (car)
            SetBackIfWedged(*car, wayBack);
    }
    // HideTutorial leaves the arrow and the prompt alone, so they are cleared here for a drive
    // that ended without the button. EndFirstDrive comes last because it stops stage, which holds
    // this routine.
    FirstDriveCarGetOutStage();
    SetActive(tutorialWalkContainer, true);
    EndFirstDrive();
}

// The order matters: HideTutorial frees all buttons, and the walk then holds them back again. The
// other way round, he would walk with all of them allowed.
void DuskmereManager::EndFirstDrive()
{
    HideTutorial(FirstDrive);
    ShowTutorial(UseJoystick);
}

Routine DuskmereManager::BeginWalk()
{
    Switch(&DuskmereHints::tutorialUseJoystick, true);
    Allow(Buttons::None);
    ButtonVehicle::forceHideGetInButton() = true;
    // The get-out button may have ended the drive while he still sits in the car. The steps below
    // are counted only from where he stands once he is out.
    co_await Until([] { return !PlayerInteraction::PlayerInVehicle(); });
    if (UIVirtualJoystick* joystick = Joystick())
        joystick->ShowJoystickAnimation();

    // The stage lasts until he has arrived, but he needs no hint any more.
    constexpr float firstSteps = 3; // Metres.
    const Ref<Player> player = Player::Instance;
    const Vector3 start = player ? player->Object().Position() : Vector3();
    // Distance is measured straight from the start, not along his path: circling within 3 metres
    // keeps the hint on. A player who is gone ends the wait.
    co_await Until([player, start] { return !player || Distance(player->Object().Position(), start) > firstSteps; });
    Switch(&DuskmereHints::tutorialUseJoystick, false);
    if (UIVirtualJoystick* joystick = Joystick())
        joystick->HideJoystickAnimation();
}

Routine DuskmereManager::PointAtMissions()
{
    // He was quicker than the hint, and nothing would end this stage.
    if (!MissionController::Ins || MissionController::Ins->IsMissionInitialized()) {
        State.Set(None);
        co_return;
    }
    Allow(Buttons::Missions);
    ButtonVehicle::forceHideGetInButton() = true;
    // One hint at a time: that of the upgrade cards comes with them, and the phone has a hand of its own.
    auto hint = &DuskmereHints::tutorialMissionButton;
    // Only this case has to wait, since upgrade cards may be on show by then; at other times the
    // first hint comes at once.
    if (IsWaitingAt(1)) {
        co_await Seconds(1);
        co_await Until([] { return !UIUpgradeButtonsController::IsShowing(); });
        hint = &DuskmereHints::tutorialNextMissionButton;
    }
    // The phone is looked at after the waits, as it may have opened during them; if it is up, the
    // hint stays off.
    Switch(hint, IsWindowHidden<PhoneHUD>());
}

// Buttons come back before the state is compared. With HandcuffButton stored, a call for
// UseJoystick frees all buttons and returns, leaving state, hints and routine as they are.
void DuskmereManager::HideTutorial(const std::string& state)
{
    AllowEverything();
    if (TutorialState() != state)
        return;
    stage.Stop();
    State.Set(None);
    HideAllHints();
    if (state == FirstDrive)
        SetActive(tutorialFirstDriveContainer, false);
    if (state != UseJoystick)
        return;
    // The end of the walk is the only one that leads on by itself: the state is None for 3
    // seconds, then MissionButton.
    ShowTutorialDelay(MissionButton, MissionButtonDelay);
    if (UIVirtualJoystick* joystick = Joystick())
        joystick->HideJoystickAnimation();
}

// Adds the get-out button alone to what the drive allows. Pressing it raises the event that OnWake
// listens to, and so ends the stage.
void DuskmereManager::FirstDriveCarGetOutStage()
{
    IndicatorHintArrow::forceShow() = false;
    if (auto* window = FindWindow<GameplayWindow>()) {
        window->allowShowGetOUTButton = true;
        window->HideTutorialGirlPrompt();
    }
}

// The target is set first; from then on OnUpdate switches the hint by his distance to it.
void DuskmereManager::ShowTutorialHandcuffButton(SceneObject* target)
{
    handcuffTarget = target;
    ShowTutorial(HandcuffButton);
}

void DuskmereManager::HideTutorialHandcuffButton()
{
    handcuffTarget = nullptr;
    HideTutorial(HandcuffButton);
}

// The limit itself is too far: 2.4 metres will do, 2.5 will not. Without a target or a player the
// answer is no.
bool DuskmereManager::CanShowTutorialHandcuffButton() const
{
    return handcuffTarget && Player::Instance
        && Distance(Player::Instance->Object().Position(), handcuffTarget->Position()) < HandcuffReach;
}

// Looks twice a second in every stage, the first time on the first update. The hint that
// ShowTutorial switches on thus goes off again at the next look if he is too far away, and without
// a target it stays off.
void DuskmereManager::OnUpdate()
{
    interval -= Clock::FrameTime();
    if (interval > 0)
        return;
    interval = LookEvery;
    GameplayWindow::showTutorialHandcuffButton() = CanShowTutorialHandcuffButton();
    Switch(&DuskmereHints::tutorialHandcuffButton, GameplayWindow::showTutorialHandcuffButton());
}

void DescribeDuskmereManager(Engine::Types& types)
{
    types.Add<DuskmereManager>("DuskmereManager")
        .Base<WindowWatcher>()
        .Field("tutorialFirstDriveCar", &DuskmereManager::tutorialFirstDriveCar)
        .Field("tutorialFirstDriveContainer", &DuskmereManager::tutorialFirstDriveContainer)
        .Field("tutorialWalkContainer", &DuskmereManager::tutorialWalkContainer)
        .Field("playerFirstTutorialPosition", &DuskmereManager::playerFirstTutorialPosition)
        .Operation("ShowTutorial", &DuskmereManager::ShowTutorial)
        .Operation("HideTutorial", &DuskmereManager::HideTutorial)
        .Operation("FirstDriveCarGetOutStage", &DuskmereManager::FirstDriveCarGetOutStage)
        .Operation("ShowTutorialHandcuffButton", &DuskmereManager::ShowTutorialHandcuffButton)
        .Operation("HideTutorialHandcuffButton", &DuskmereManager::HideTutorialHandcuffButton);
}
