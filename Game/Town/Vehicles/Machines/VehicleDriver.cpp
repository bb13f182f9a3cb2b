/*
 * Joins the player to a job vehicle: who sits in it, what the controls ask of it, and where it
 * stands when nobody drives it. While it is occupied, the frame update hands the controls to the
 * VehicleController, which does the driving. An empty vehicle is made kinematic after a delay, so
 * that it first comes to rest by itself. Several such delayed calls may be waiting, and entering
 * has to cancel those that would freeze or move the vehicle under its driver. Moving it to a place
 * also freezes it, and the frame update frees it again if it is occupied.
 */
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Seats/WayOut.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include <algorithm>

namespace {

// Seconds.
constexpr float SettlingTime = 2;
constexpr float FreezeAfterExit = 3;
constexpr float SecondDoorSound = 2.5f;
constexpr float SecondPlacement = 1;

constexpr float UsualAngularDrag = 0.05f;

// Holding the wheel drives in the chosen gear.
VehicleController::Inputs ReadControls()
{
    const GameInput* controls = GameInput::Ins.Get();
    if (!controls)
        return {};
    // With the wheel let go neither pedal is down, and the vehicle coasts to a halt.
    const int gear = controls->isSteeringWheelHold ? controls->gear : 0;
    VehicleController::Inputs inputs;
    inputs.throttle = gear > 0 ? 1 : 0;
    // The brake is also the way backwards: VehicleController takes it as a wish for negative
    // speed.
    inputs.brakes = gear < 0 ? 1 : 0;
    // Right is right in the picture, also on a journey back, when the camera has turned round.
    const bool isMirrored = gear < 0 && CameraFollow::Ins && CameraFollow::Ins->LooksBack();
    inputs.steering = isMirrored ? -controls->steerValue : controls->steerValue;
    return inputs;
}

} // namespace

bool VehicleDriver::IsPlayer(const Collider& collider)
{
    const RigidBody* body = collider.Body();
    if (!body)
        return false;
    // Looked for at the body and not at the collider, so that any part of a machine stands for the
    // whole.
    const auto* player = body->Object().GetComponent<Player>();
    const auto* vehicle = body->Object().GetComponent<VehicleDriver>();
    return (player && player->isPlayer) || (vehicle && vehicle->isDriverInside());
}

VehicleDriver* VehicleDriver::CurrentVehicleDriver()
{
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    return player ? player->myVehicleDriver() : nullptr;
}

VehicleDriver* VehicleDriver::GetVehicleDriver(const Collider* collider)
{
    // Searches upwards, so a hit on a wheel or another part below the vehicle finds its driver
    // component.
    return collider ? collider->Object().GetComponentInParents<VehicleDriver>() : nullptr;
}

void VehicleDriver::OnWake()
{
    // A first value, in case somebody gets in before the settled pose is recorded; entering
    // cancels that later call.
    RecordStartingPosition();
    if (!vehicleStats)
        vehicleStats = Object().GetComponent<VehicleStats>();
    if (!rigid)
        rigid = Object().GetComponent<RigidBody>();
    transportingVehicleController = Object().GetComponent<TransportingVehicleController>();
    demolitionVehicleController = Object().GetComponent<DemolitionVehicleController>();
    vehicleController = Object().GetComponent<VehicleController>();
    // The power as authored. Upgrades are reckoned from it, never from a value already raised.
    initMaxPower = vehicleController ? vehicleController->maxPower : 0;
    Listen(UpgradeController::OnUpgradeIncreased(), [this](const std::string&) { ChangeEngineMaxPower(); });
    Listen(Settings::OnAudioChanged(), [this] { SetVolume(); });
    // Here and not at its pads, which may not be out yet. Who has driven one through the gate finds another there.
    Listen(VehicleCatalogue::OnUseVehicleEvent(), [this](const VehicleParameter& record) {
        const VehicleDriver* current = CurrentVehicleDriver();
        if (record.keyHashName == Object().Name() && !(current && current->Object().Name() == Object().Name()))
            TakePlayer();
    });
}

void VehicleDriver::OnStart()
{
    SetVolume();
    // The delayed freeze would otherwise stop a vehicle that is already being driven.
    if (isDriverInside())
        return;
    // By then it has sunk into its springs.
    CallLater(&VehicleDriver::EnableKinematic, SettlingTime);
    CallLater(&VehicleDriver::RecordStartingPosition, SettlingTime);
}

void VehicleDriver::OnUpdate()
{
    if (!isDriverInside() || !vehicleController || !rigid)
        return;
    if (GameManager::IsGamePaused()) {
        // An empty input on a sleeping body is the sign by which VehicleController drops its
        // wanted speed and lock. Left as it was, the input would have the drive push on through
        // the pause.
        vehicleController->input = {};
        rigid->Sleep();
        return;
    }
    // In each frame, since being put somewhere, by the way back or by ReturnToStart, leaves the
    // body kinematic.
    DisableKinematic();
    const Ref<Health> health = driver->player ? driver->player->healthModule : nullptr;
    // A driver without a health module counts as alive. With a dead one the engine runs on, but
    // without pedals the vehicle comes to rest.
    const bool isAlive = !health || !health->isDeath;
    vehicleController->input = isAlive ? ReadControls() : VehicleController::Inputs();
    if (const auto place = wayBack.Follow(Object(), vehicleController->input)) {
        SetPositionAndRotation(place->position, place->rotation);
        MakeRoomFor(Object());
        vehicleController->ResetSkidMarks();
    }
}

void VehicleDriver::OnContactBegin(const Contact& contact)
{
    constexpr float hardBump = 1.5f;   // Metres a second.
    constexpr double soundEvery = 0.3; // Seconds.
    // All other bodies have sounds of their own.
    const bool isSilent = !contact.otherBody || contact.otherObject->GetComponent<VehicleDriver>();
    // Just the occupied vehicle sounds, so bumping into a parked one is heard once. After a bump
    // at 10.0 seconds the next can be heard from 10.3 on.
    if (!isDriverInside() || !isSilent || Clock::Time() < lastBump + soundEvery || contact.ImpactSpeed() < hardBump)
        return;
    lastBump = Clock::Time();
    PlaySound("default_hit", &Object());
}

void VehicleDriver::TakePlayer()
{
    if (isDriverInside() || !Player::Instance)
        return;
    // Has to be asked before the player changes seats; afterwards the answer would no longer be
    // the vehicle he left.
    const Ref<VehicleDriver> previous = CurrentVehicleDriver();
    Player::Instance->SetInsideVehicle(*this);
    // Only now, when he is out of it, may it go back to its place.
    if (previous)
        previous->SetStartingPosition();
}

void VehicleDriver::DriverEnter(PlayerInteraction& occupant)
{
    DisableKinematic();
    // Left waiting, these would freeze the vehicle on the road, take a spot on the way for its
    // starting place, or throw it back to the start with the driver inside.
    CancelCall(&VehicleDriver::EnableKinematic);
    CancelCall(&VehicleDriver::RecordStartingPosition);
    CancelCall(&VehicleDriver::ReturnToStart);
    occupant.HopInto(driverSeat ? *driverSeat : Object());
    // Before the event, so that its listeners already find the driver in place.
    ChangeOccupant(&occupant);
    // Begun anew for each ride, with the starting pose to go by.
    wayBack = WayBack({vehicleStartingPosition, vehicleStartingRotation});
    OnDriverEnterEvent.Raise();
    ChangeEngineMaxPower();
    // ChangeOccupant has just played the first door sound. Who gets out sooner than this cancels
    // the second.
    CallLater(&VehicleDriver::CloseDoor, SecondDoorSound);
}

void VehicleDriver::DriverExit()
{
    // Goes by way of the occupant. The vehicle's own side of getting out is in Release.
    if (driver)
        driver->InstantExitVehicle();
}

void VehicleDriver::Release(PlayerInteraction& occupant)
{
    // A call from somebody who is not, or no longer, the driver must not put out the present one.
    if (driver != &occupant)
        return;
    ChangeOccupant(nullptr);
    OnDriverExitEvent.Raise();
    CancelCall(&VehicleDriver::CloseDoor);
    CancelCall(&VehicleDriver::EnableKinematic);
    // Three seconds to roll to a stop. With the engine off the wanted speed falls by 8 metres a
    // second in a second, so from 20 kilometres an hour, 5.6 metres a second, it needs about 0.7
    // seconds.
    CallLater(&VehicleDriver::EnableKinematic, FreezeAfterExit);
}

Vector3 VehicleDriver::PlaceToStepOut(const PlayerInteraction&) const
{
    const SceneObject& machine = Object();
    const Vector3 seat = driverSeat ? driverSeat->Position() : machine.Position();
    // The seat brought down along the machine's own upright to the level of its origin, also when
    // it stands on a slope. A seat 1.8 metres up gives the point 1.8 metres beneath it.
    const Vector3 belowSeat = seat - machine.Up() * Dot(seat - machine.Position(), machine.Up());
    constexpr float left = -3;
    constexpr float along = 4.5f;
    constexpr float seatToRoof = 2;
    // The step found is counted from the seat. If there is none beside the machine, he comes out 2
    // metres above the seat.
    return seat + StepBeside(machine, belowSeat, left, along).value_or(Vector3::Up() * seatToRoof);
}

void VehicleDriver::ChangeOccupant(PlayerInteraction* occupant)
{
    driver = occupant;
    CloseDoor();
    if (!vehicleController)
        return;
    vehicleController->isRunning = occupant != nullptr;
    // Switching the engine off is not enough. VehicleController still aims at the speed the pedals
    // ask for, and without a driver OnUpdate no longer writes them, so a throttle left down would
    // drive the empty vehicle on.
    vehicleController->input = {};
    vehicleController->ResetSkidMarks();
}

void VehicleDriver::CloseDoor()
{
    PlaySound("car_door_close", &Object());
}

// Puts the vehicle back at its recorded start and records nothing. It does so at once and again a
// second later, unless a driver gets in before that.
void VehicleDriver::SetStartingPosition()
{
    ReturnToStart();
    CallLater(&VehicleDriver::ReturnToStart, SecondPlacement);
}

void VehicleDriver::ReturnToStart()
{
    // Leaves the body kinematic, so an empty vehicle stays exactly there.
    SetPositionAndRotation(vehicleStartingPosition, vehicleStartingRotation);
    MakeRoomFor(Object());
    if (vehicleStats)
        vehicleStats->PlacePadsAsUsual();
    if (vehicleController)
        vehicleController->ResetSkidMarks();
}

void VehicleDriver::RecordStartingPosition()
{
    vehicleStartingPosition = Object().Position();
    vehicleStartingRotation = Object().Rotation();
}

void VehicleDriver::SetPositionAndRotation(Vector3 position, const Quaternion& rotation)
{
    // Takes away the speed it had, which would otherwise carry it off from the new place.
    EnableKinematic();
    Object().SetPose(position, rotation);
}

void VehicleDriver::EnableKinematic()
{
    if (!rigid)
        return;
    // Both speeds go, so that the body is at rest when DisableKinematic frees it.
    rigid->SetVelocity({});
    rigid->SetAngularVelocity({});
    rigid->SetKinematic(true);
}

void VehicleDriver::DisableKinematic()
{
    if (rigid)
        rigid->SetKinematic(false);
}

void VehicleDriver::IncreaseDrag(float dragAmount, float angularDragAmount, float duration)
{
    if (!rigid)
        return;
    rigid->SetDamping(dragAmount);
    rigid->SetAngularDamping(angularDragAmount);
    // A further call takes over the drag and starts the time afresh: 3 seconds asked for at 0 and
    // again at 2 end at 5, not at 3.
    CancelCall(&VehicleDriver::ResetDrag);
    CallLater(&VehicleDriver::ResetDrag, duration);
}

void VehicleDriver::ResetDrag()
{
    if (!rigid)
        return;
    // Goes back to fixed values, not to those from before IncreaseDrag.
    rigid->SetDamping(0);
    rigid->SetAngularDamping(UsualAngularDrag);
}

// Kilometres an hour, negative when it moves backwards. Sliding sideways and falling count too,
// unlike in VehicleController::ForwardSpeed: 5 metres a second to the rear give -18. Without a
// body it is 0.
float VehicleDriver::CurrentSpeed() const
{
    const Vector3 velocity = rigid ? rigid->Velocity() : Vector3();
    const float speed = velocity.Length() * 3.6f;
    return Dot(velocity, Object().Forward()) < 0 ? -speed : speed;
}

bool VehicleDriver::IsThrottle() const
{
    return vehicleController && vehicleController->input.throttle > 0;
}

bool VehicleDriver::IsBraking() const
{
    // Also true all the while it drives backwards, as reverse gear works through the brakes.
    return vehicleController && vehicleController->input.brakes > 0;
}

void VehicleDriver::SetVolume()
{
    if (vehicleController)
        vehicleController->masterVolume = Settings::AudioEnabled() ? 1 : 0;
}

void VehicleDriver::ChangeEngineMaxPower()
{
    // At level 0 the authored power stays, at the highest level it doubles. 60 kilowatts become
    // 120, a gain of 2, by whose root VehicleController raises a top speed of 20 to about 28
    // kilometres an hour.
    if (vehicleController)
        vehicleController->maxPower = initMaxPower * (VehicleStats::EngineLevel() / VehicleStats::HighestLevel + 1);
}

void DescribeVehicleDriver(Engine::Types& types)
{
    types.Add<VehicleDriver>("VehicleDriver")
        .Base<Component>()
        .Field("OnDriverEnterEvent", &VehicleDriver::OnDriverEnterEvent)
        .Field("OnDriverExitEvent", &VehicleDriver::OnDriverExitEvent)
        .Field("driverSeat", &VehicleDriver::driverSeat)
        .Field("indicatorHintParent", &VehicleDriver::indicatorHintParent)
        .Field("inGameButtonHighlight", &VehicleDriver::inGameButtonHighlight)
        .Field("cameraParameters", &VehicleDriver::cameraParameters)
        .Field("rigid", &VehicleDriver::rigid)
        .Field("vehicleStats", &VehicleDriver::vehicleStats)
        .Operation("DriverExit", &VehicleDriver::DriverExit)
        .Operation("SetStartingPosition", &VehicleDriver::SetStartingPosition)
        .Operation("EnableKinematic", &VehicleDriver::EnableKinematic)
        .Operation("DisableKinematic", &VehicleDriver::DisableKinematic)
        .Operation("ResetDrag", &VehicleDriver::ResetDrag);
}
