/*
 * Moves a character between walking and sitting in a vehicle. GetInVehicle and InstantExitVehicle
 * are the two ways through; they rest on BecomePassenger and BecomeWalker, which switch the body's
 * physics, flags and camera together. A separate pin holds the body to a point in each late
 * update. Whether the player rides is kept per world and announced by an event, while inVehicle
 * and myVehicleDriver belong to the single character.
 */
#include "Game/Shell/Character/PlayerInteraction.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Health.h"
#include "Game/Shell/Character/ManageTPController.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInventoryModule.h"
#include "Game/Shell/Character/ThirdPersonController.h"
#include "Game/Shell/Controls/GameInput.h"
#include "Game/Vehicles/Machines/VehicleDriver.h"

namespace {

constexpr float StepOutOfMachine = 3; // Metres to its left.
constexpr const char* Locomotion = "Idle Walk Run Blend";

// Lives in a room of the current world, so that the static functions reach it without a character
// at hand.
struct PlayerSeating {
    bool isInVehicle = false;
    Event<bool> changed;
};

template<class T>
void EnableOn(const SceneObject& body, bool enabled)
{
    if (auto* component = body.GetComponent<T>())
        component->SetEnabled(enabled);
}

} // namespace

bool PlayerInteraction::PlayerInVehicle()
{
    return World::Current().Room<PlayerSeating>().isInVehicle;
}

Event<bool>& PlayerInteraction::PlayerInOutVehicleEvent()
{
    return World::Current().Room<PlayerSeating>().changed;
}

void PlayerInteraction::ChangeStatePlayerInOutVehicle(bool state)
{
    // Stored before the event, so that a listener who asks PlayerInVehicle gets the new answer.
    World::Current().Room<PlayerSeating>().isInVehicle = state;
    PlayerInOutVehicleEvent().Raise(state);
}

void PlayerInteraction::OnWake()
{
    player = Object().GetComponent<Player>();
    // Only the player may reset the shared state; a bot that wakes during a ride must not announce
    // that the player is on foot.
    if (IsThePlayer())
        ChangeStatePlayerInOutVehicle(false);
}

bool PlayerInteraction::IsThePlayer() const
{
    return player && player->isPlayer;
}

void PlayerInteraction::OnUpdate()
{
    if (!IsThePlayer())
        return;
    // A request to get out lasts until this update at the most.
    if (GameInput::Ins)
        GameInput::Ins->getOUT = false;
    // The vehicle went with its scene.
    if (inVehicle && !myVehicleDriver)
        InstantExitVehicle();
}

void PlayerInteraction::OnLateUpdate()
{
    // Done late, so that the body follows where the point has moved to in this frame's updates.
    if (transformToStickTo)
        Object().SetPose(transformToStickTo->Position(), transformToStickTo->Rotation());
}

void PlayerInteraction::PinTo(SceneObject* point)
{
    transformToStickTo = point;
    // The pose is taken at once rather than at the next late update. On letting go only the yaw
    // stays: angles of 10, 90, 5 become 0, 90, 0.
    if (point)
        Object().SetPose(point->Position(), point->Rotation());
    else
        Object().SetEulerAngles({0, Object().EulerAngles().y, 0});
}

void PlayerInteraction::SetBlocked(bool blocked)
{
    isBlocked = blocked;
    if (!player)
        return;
    if (player->thirdPersonController)
        player->thirdPersonController->BlockPlayer(blocked, false);
    if (player->animator) {
        player->animator->SetBool("FreeFall", false);
        player->animator->SetFloat("Speed", 0);
    }
    // Who lies has nothing to stand on until he gets up.
    const bool stands = !blocked && !(player->healthModule && player->healthModule->IsUnconscious());
    // Only the player walks by CharacterController, so it stays off for bots even when they stand.
    EnableOn<CharacterController>(Object(), stands && IsThePlayer());
    EnableOn<CapsuleCollider>(Object(), stands);
    EnableOn<NavigationAgent>(Object(), stands);
    // Kinematic while the body does not stand, so that forces and gravity do not carry it off its
    // seat.
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(!stands);
}

void PlayerInteraction::BecomePassenger()
{
    SetBlocked(true);
    inVehicle = true;
    if (player && player->inventory)
        player->inventory->inCar = true;
    if (IsThePlayer())
        ChangeStatePlayerInOutVehicle(true);
}

void PlayerInteraction::BecomeWalker()
{
    // The pin goes first: left in place, it would draw the body back to the seat in the next late
    // update.
    PinTo(nullptr);
    SetBlocked(false);
    inVehicle = false;
    if (!player)
        return;
    if (player->inventory)
        player->inventory->inCar = false;
    if (player->animator)
        player->animator->Play(Locomotion);
    if (!IsThePlayer())
        return;
    player->isInsideVehicle = false;
    if (player->manageTPController)
        player->manageTPController->StickCameraToPlayer();
    // Comes last, when flags, body and camera are already those of a walker, since listeners run
    // inside this call.
    ChangeStatePlayerInOutVehicle(false);
}

void PlayerInteraction::GetInVehicle(VehicleDriver& vehicleDriver)
{
    if (!IsThePlayer() || myVehicleDriver == &vehicleDriver)
        return;
    // Must come before the new driver is stored, because leaving a vehicle clears myVehicleDriver.
    InstantExitVehicle();
    myVehicleDriver = vehicleDriver;
    if (player->manageTPController)
        player->manageTPController->StickCameraToVehicle(vehicleDriver.cameraParameters);
    BecomePassenger();
    vehicleDriver.DriverEnter(*this);
}

void PlayerInteraction::GetInVehicleDelayed(VehicleDriver& vehicleDriver, float delay)
{
    StartRoutine(GetInAfter(vehicleDriver, delay));
}

// Takes a Ref instead of a reference, since the vehicle may be gone when the delay is over. Then
// nobody gets in.
Routine PlayerInteraction::GetInAfter(Ref<VehicleDriver> vehicleDriver, float delay)
{
    co_await Seconds(delay);
    if (vehicleDriver)
        GetInVehicle(*vehicleDriver);
}

void PlayerInteraction::GetOutVehicle()
{
    if (!myVehicleDriver)
        return;
    // The step needs the driver's axes, so it comes before the exit that clears him. With the
    // machine's right along x, a body at x = 5 lands at x = 2.
    Object().SetPosition(Object().Position() - myVehicleDriver->Object().Right() * StepOutOfMachine);
    InstantExitVehicle();
}

void PlayerInteraction::InstantExitVehicle()
{
    if (!inVehicle)
        return;
    // The driver is taken out and the body made a walker before DriverExit, so that a call back
    // into this method finds inVehicle false and returns. When the machine is already gone, only
    // the walker's part runs.
    const Ref<VehicleDriver> machine = std::exchange(myVehicleDriver, nullptr);
    BecomeWalker();
    if (machine && machine->isDriverInside)
        machine->DriverExit(*this);
}

void DescribePlayerInteraction(Engine::Types& types)
{
    types.Add<PlayerInteraction>("PlayerInteraction")
        .Base<Component>()
        .Field("HandcuffedEvent", &PlayerInteraction::HandcuffedEvent)
        .Field("OnPlayerImmobilized", &PlayerInteraction::OnPlayerImmobilized)
        .Operation("GetOutVehicle", &PlayerInteraction::GetOutVehicle);
}
