/*
 * Keeps what the controls write in the fields of one object, and turns presses and touches into
 * clicks on buttons in the world. Operations wired in a scene reach the setters through static
 * functions that go by Ins. OnUpdate first sends new presses to Tap, which asks IsPlayerInControl
 * and ButtonAt, and then watches the gameplay window to let go of the controls once it is hidden.
 * The three events belong to the current world and not to the instance, so they can be listened to
 * before a GameInput has woken up.
 */
#include "Game/Town/Shell/Controls/GameInput.h"

#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Base/ButtonHands.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/ICanBeTapped.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

#include <algorithm>

bool GameInput::IsPlayerInControl()
{
    // Without an instance or a window the screen does not count as away, and TakesKeys alone
    // decides.
    const bool isScreenAway = Ins && Ins->gameplayWindow && !Ins->gameplayWindow->IsActiveInTree();
    return !isScreenAway && TakesKeys::Reach(KeyTaker::Play);
}

void GameInput::ChangelMoveInput(Vector2 value)
{
    // The joystick's 1.25 at the edge of its container becomes 1 here. Each component is cut by
    // itself, so (1, 1) stays as it is, with a length of about 1.41.
    moveDirection = {std::clamp(value.x, -1.0f, 1.0f), std::clamp(value.y, -1.0f, 1.0f)};
}

void GameInput::ChangelAimInput(bool value)
{
    // A repeated value raises nothing, so ReleaseControls can pass false without a stop event when
    // nobody was aiming.
    if (aim == value)
        return;
    (value ? OnStartShootingEvent() : OnStopShootingEvent()).Raise();
    // Set after the event: a listener that reads aim during the call still finds the old value.
    aim = value;
}

void GameInput::ChangeHandcuffInput(bool value)
{
    tryHandcuff = value;
    // Cleared for true and false alike.
    ButtonHands::Current().handcuff = false;
}

void GameInput::ChangeGetOUTInput(bool value)
{
    ButtonHands::GetOutHasServed().Set(true);
    if (auto* player = PlayerInteraction::OfThePlayer())
        player->GetOutVehicle();
    // Raised after the player was told to get out, and also when no player was found.
    OnGetOutButtonStateChanged().Raise(value);
}

void GameInput::ReleaseControls()
{
    // The brake is not among these: OnUpdate clears it when the window goes, while the results
    // window leaves it as it was.
    steerValue = 0;
    gear = 0;
    lookDirection = {};
    moveDirection = {};
    isSteeringWheelHold = false;
    isBeatButtonHold = false;
    // Goes through the setter so that those who listen for the end of shooting hear of it.
    ChangelAimInput(false);
    weaponWheel = false;
    tryHandcuff = false;
}

void GameInput::OnWake()
{
    Ins = this;
    Listen(MissionOutcome::Current().OnShowResultsWindowEvent, [this] { ReleaseControls(); });
}

ICanBeTapped* GameInput::ButtonAt(Vector2 screenPoint)
{
    const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr;
    if (!camera || MultiProjectTypeConfig::ItsVehicleTitle())
        return nullptr;
    constexpr float reach = 1000;
    const Engine::Ray ray = camera->ScreenRay(screenPoint);
    // The first hit that belongs to a button decides, so the order of the hits matters. Vehicles
    // without a button are passed over.
    for (const RayHit& hit :
        Physics::RaycastAll(ray.origin, ray.direction, reach, LayerMask::Of({GameLayers::Vehicles}))) {
        auto* button = hit.object->GetComponentInParents<ICanBeTapped>();
        if (!button)
            continue;
        // The second ray ends at the button: with the button at 12, a wall at 8 hides it and a
        // wall at 15 is not met. Triggers are ignored, since they block no view. A hidden button
        // ends the search, and no later hit is tried.
        const auto wall = Physics::Raycast(
            ray.origin, ray.direction, hit.distance, LayerMask::Of({Layers::Default}), Triggers::Ignore);
        return wall ? nullptr : button;
    }
    return nullptr;
}

// The control lies over the world there.
void GameInput::Tap(Vector2 screenPoint, const SceneObject* control)
{
    ICanBeTapped* button = IsPlayerInControl() && !control ? ButtonAt(screenPoint) : nullptr;
    if (button)
        button->OnClick();
}

void GameInput::OnUpdate()
{
    if (Input::WasPressed(MouseButton::Left))
        Tap(Input::MousePosition(), Engine::Pointer::ObjectAt(Input::MousePosition()));
    // Any finger, since one may be walking.
    for (const Engine::Touch& touch : Input::Touches()) {
        // Only the frame in which a finger comes down counts, so holding it does not click again.
        if (touch.phase == Engine::TouchPhase::Began)
            Tap(touch.position, Engine::Pointer::ObjectAt(touch));
    }
    // Taps are handled above, so they work without a window too.
    if (!gameplayWindow)
        return;
    const bool isActive = gameplayWindow->IsActiveInTree();
    // Runs once, in the first update that finds the window gone. A window hidden from the start
    // causes no release, as the flag begins as false.
    if (!isActive && wasGameplayWindowActive) {
        ReleaseControls();
        brakingForceInput = 0;
    }
    // Unlike the release above, this is repeated in each update while the window is hidden, so a
    // later write does not last.
    if (!isActive)
        isSteeringWheelHold = false;
    wasGameplayWindowActive = isActive;
}

namespace {

// As static operations, so that the template of a control can name them without knowing the scene.
template<auto change, class... Values>
void Forward(Values... values)
{
    // A scene's event that comes while there is no instance is dropped.
    if (GameInput::Ins)
        (GameInput::Ins.Get()->*change)(values...);
}

// What scenes wire carries vectors of three.
template<void (GameInput::*change)(Vector2)>
void ChangeFromScene(Vector3 value)
{
    Forward<change>(Vector2{value.x, value.y});
}

struct Statics {
    Event<> onStartShootingEvent;
    Event<> onStopShootingEvent;
    Event<bool> onGetOutButtonStateChanged;
};

Statics& TheStatics()
{
    // Looked up at each call, so the events are those of the world that is current at that moment.
    return World::Current().Room<Statics>();
}

} // namespace

Event<>& GameInput::OnStartShootingEvent()
{
    return TheStatics().onStartShootingEvent;
}

Event<>& GameInput::OnStopShootingEvent()
{
    return TheStatics().onStopShootingEvent;
}

Event<bool>& GameInput::OnGetOutButtonStateChanged()
{
    return TheStatics().onGetOutButtonStateChanged;
}

void DescribeGameInput(Engine::Types& types)
{
    types.Add<GameInput>("GameInput")
        .Base<Component>()
        .Field("gameplayWindow", &GameInput::gameplayWindow)
        .Operation("ChangeSteerValue", &Forward<&GameInput::ChangeSteerValue, float>)
        .Operation("ChangeIsSteeringWheelHold", &Forward<&GameInput::ChangeIsSteeringWheelHold, bool>)
        .Operation("ChangeBrakingForceInput", &Forward<&GameInput::ChangeBrakingForceInput, float>)
        .Operation("ChangeGearInput", &Forward<&GameInput::ChangeGearInput, int>)
        .Operation("ChangeFullScreenLookInput", &ChangeFromScene<&GameInput::ChangeFullScreenLookInput>)
        .Operation("ChangelMoveInput", &ChangeFromScene<&GameInput::ChangelMoveInput>)
        .Operation("ChangelAimInput", &Forward<&GameInput::ChangelAimInput, bool>)
        .Operation("ChangelWeaponWheelInput", &Forward<&GameInput::ChangelWeaponWheelInput, bool>)
        .Operation("ChangeHandcuffInput", &Forward<&GameInput::ChangeHandcuffInput, bool>)
        .Operation("ChangeGetOUTInput", &Forward<&GameInput::ChangeGetOUTInput, bool>)
        .Operation("ChangeBeatInput", &Forward<&GameInput::ChangeBeatInput, bool>)
        .Operation("ChangeBrakeInput", &Forward<&GameInput::ChangeBrakeInput, bool>)
        .Operation("BeatButtonDown", &Forward<&GameInput::BeatButtonDown>)
        .Operation("BeatButtonUp", &Forward<&GameInput::BeatButtonUp>);
}
