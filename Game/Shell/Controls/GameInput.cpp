/*
 * Holds the state of the controls that the rest of the game reads, whoever writes it: scene
 * events, the screen or the keyboard. Most changes only store a value; aiming and getting out also
 * raise events, which are kept per world so that listeners need no instance. OnUpdate looks for
 * taps on vehicle buttons and clears the inputs when the gameplay window goes away. Ins is set on
 * waking, and code that uses it checks it first.
 */
#include "Game/Shell/Controls/GameInput.h"

#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Cameras/CameraManager.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Controls/InputWrapper.h"
#include "Game/Shell/GameLayers.h"
#include "Game/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Vehicles/Seats/ButtonVehicle.h"

#include <algorithm>

void GameInput::ChangelMoveInput(Vector2 value)
{
    // Each axis is limited by itself: (2, -0.5) becomes (1, -0.5), while a diagonal (1, 1) stays
    // longer than 1.
    moveDirection = {std::clamp(value.x, -1.0f, 1.0f), std::clamp(value.y, -1.0f, 1.0f)};
}

void GameInput::ChangelAimInput(bool value)
{
    // Repeated values end here, so a caller may send the same one in every frame without raising
    // the events again.
    if (aim == value)
        return;
    (value ? OnStartShootingEvent() : OnStopShootingEvent()).Raise();
    // Stored after the event: a listener that reads aim still finds the old value.
    aim = value;
}

void GameInput::ChangeGetOUTInput(bool value)
{
    // Happens for either value; the value itself only goes to the listeners. A player without a
    // driver's seat stays where he is.
    if (Player::Instance && Player::Instance->playerInteraction)
        Player::Instance->playerInteraction->GetOutVehicle();
    OnGetOutButtonStateChanged().Raise(value);
}

void GameInput::ReleaseControls()
{
    steerValue = 0;
    gear = 0;
    lookDirection = {};
    moveDirection = {};
    isSteeringWheelHold = false;
    isBeatButtonHold = false;
    // Goes through the method and not the field, so that listeners hear of the end of aiming.
    ChangelAimInput(false);
    weaponWheel = false;
    tryHandcuff = false;
}

void GameInput::OnWake()
{
    Ins = this;
}

// On a button that floats in the world.
void GameInput::Tap()
{
    const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr;
    if (!camera || MultiProjectTypeConfig::ItsVehicleTitle())
        return;
    constexpr float reach = 1000;
    const Engine::Ray ray = camera->ScreenRay(InputWrapper::mousePosition());
    // The first hit that belongs to a button takes the tap and ends the search. Hits without one
    // are passed over.
    for (const RayHit& hit :
        Physics::RaycastAll(ray.origin, ray.direction, reach, LayerMask::Of({GameLayers::Vehicles}))) {
        if (auto* button = hit.object->GetComponentInParents<ButtonVehicle>())
            return button->OnClick();
    }
}

void GameInput::OnUpdate()
{
    // Stands before the check of the window, so taps work in scenes that have no gameplay window.
    if (InputWrapper::GetMouseButtonDown())
        Tap();
    if (!gameplayWindow)
        return;
    const bool isActive = gameplayWindow->IsActiveInTree();
    // Only in the frame in which the window goes. The brake is cleared here because
    // ReleaseControls leaves it alone.
    if (!isActive && wasGameplayWindowActive) {
        ReleaseControls();
        brakingForceInput = 0;
    }
    // Repeated in each hidden frame, since the hold may be set again while the window is away.
    if (!isActive)
        isSteeringWheelHold = false;
    wasGameplayWindowActive = isActive;
}

namespace {

// What scenes wire carries vectors of three.
template<void (GameInput::*change)(Vector2)>
void ChangeFromScene(Vector3 value)
{
    // Keeps x and y and drops z: (0.5, 1, 0) arrives as (0.5, 1). The call goes to Ins, and is
    // lost while there is none.
    if (GameInput::Ins)
        (GameInput::Ins.Get()->*change)({value.x, value.y});
}

// One set per world, so subscriptions are made to the current world and not to a GameInput.
struct Statics {
    Event<> onStartShootingEvent;
    Event<> onStopShootingEvent;
    Event<bool> onGetOutButtonStateChanged;
};

Statics& TheStatics()
{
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
    // Scenes find the operations by these strings, so a renamed method must keep its string here.
    types.Add<GameInput>("GameInput")
        .Base<Component>()
        .Field("gameplayWindow", &GameInput::gameplayWindow)
        .Operation("ChangeSteerValue", &GameInput::ChangeSteerValue)
        .Operation("ChangeIsSteeringWheelHold", &GameInput::ChangeIsSteeringWheelHold)
        .Operation("ChangeBrakingForceInput", &GameInput::ChangeBrakingForceInput)
        .Operation("ChangeGearInput", &GameInput::ChangeGearInput)
        .Operation("ChangeFullScreenLookInput", &ChangeFromScene<&GameInput::ChangeFullScreenLookInput>)
        .Operation("ChangelMoveInput", &ChangeFromScene<&GameInput::ChangelMoveInput>)
        .Operation("ChangelAimInput", &GameInput::ChangelAimInput)
        .Operation("ChangelWeaponWheelInput", &GameInput::ChangelWeaponWheelInput)
        .Operation("ChangeHandcuffInput", &GameInput::ChangeHandcuffInput)
        .Operation("ChangeGetOUTInput", &GameInput::ChangeGetOUTInput)
        .Operation("BeatButtonDown", &GameInput::BeatButtonDown)
        .Operation("BeatButtonUp", &GameInput::BeatButtonUp);
}
