/*
 * Runs the seats of a car: who sits where, the doors, the radio, and whether the player or a bot
 * steers. Entering goes from RequestEntering through MayEnter to TakeSeat, and after the animation
 * to Settle; leaving goes from RequestExiting through RiseFrom to FinishExit. A seat is held from
 * TakeSeat until Free, and its flags tell whether the occupant sits, leaves or is thrown out. The
 * first entry also wakes a car that slept inside a traffic car and takes over that one's motion
 * and driver.
 */
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/DamageHandler.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Damage/VehicleMeshesDeformation.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/WayOut.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"

#include <algorithm>

namespace {

constexpr float CarMass = 1500;
constexpr float DoorSwing = 0.3f; // Seconds.
constexpr float DoorDelay = 0.1f;
constexpr float DoorShareOfExit = 0.85f; // The door is shut before he walks off.
constexpr float DoorVolume = 0.21f;

// Switches on every component of the listed types on this object itself.
template<class... T>
void EnableAll(const SceneObject& object)
{
    const auto enable = [](const auto& components) {
        for (Component* component : components)
            component->SetEnabled(true);
    };
    (enable(object.GetComponents<T>()), ...);
}

Routine Swing(Ref<SceneObject> door, Vector3 degrees)
{
    const Quaternion from = door->LocalRotation();
    for (float time = 0; door && time < DoorSwing;) {
        // Advanced before the turn, so that the last frame reaches the end of the swing instead of
        // stopping short of it.
        time += Clock::FrameTime();
        door->SetLocalRotation(Lerp(from, Quaternion::Euler(degrees), time / DoorSwing));
        co_await NextFrame();
    }
}

// At the door, unless that is up against a house.
Vector3 PlaceBeside(const SceneObject& car, Vector3 door)
{
    constexpr float right = 1.9f; // Metres.
    constexpr float along = 3.4f;
    constexpr float roof = 1.8f;
    const Vector3 middle = car.Position();
    // The door's place is used if it can be reached on foot from the middle of the car.
    if (CanWalk(car, middle, door))
        return door;
    // Next comes a free place at its side, and if there is none, the roof, 1.8 metres above the
    // middle.
    return middle + StepBeside(car, middle, right, along).value_or(Vector3::Up() * roof);
}

} // namespace

void VehicleSync::OnWake()
{
    car = Object().GetComponent<CarController>();
    if (!buttonVehicle)
        buttonVehicle = Object().GetComponentInChildren<ButtonVehicle>(true);
}

void VehicleSync::OnStart()
{
    // A bot's index in the list is the index of his seat; a gap in the list leaves that seat
    // alone. They sit at once, without the animation.
    for (int i = 0; i < std::ssize(aiPlayers); i++) {
        if (auto* bot = aiPlayers[i] ? aiPlayers[i]->Object().GetComponent<PlayerInteraction>() : nullptr)
            RequestEntering(i, *bot, false, true);
    }
}

void VehicleSync::InitializedAutonomousVehicle()
{
    // Everything below happens once, at the first entry that is allowed.
    if (std::exchange(isInitalized, true))
        return;
    auto* trafficCar = Object().GetComponentInParents<TrafficCar>(true);
    // Comes first, while the car is still as it slept: the lines below switch on its parts and
    // take it out of the traffic car.
    if (trafficCar)
        trafficCar->KeepCopyOf(*this);
    auto& body = ComponentExtensions::GetOrAddComponent<RigidBody>(Object());
    body.SetMass(CarMass);
    body.SetDrawnPose(Engine::Interpolation::Extrapolate);
    EnableAll<VehicleSync, BoxCollider, Engine::MeshCollider, CarController, VehicleHealth, CarAI,
        Engine::NavigationObstacle, VehicleMeshesDeformation, DamageHandler>(Object());
    // Cut loose before it is switched on. As a child it would go dark again when TakeOverFrom puts
    // the traffic car away.
    Object().SetParent(nullptr);
    Object().SetActive(true);

    // A button that stood in for the sleeping car stays where it is.
    if (buttonVehicle && !buttonVehicle->Object().IsBelow(Object())) {
        // The car gets a copy of its own, tied to it, that travels with it.
        buttonVehicle = Clone(buttonVehicle->Object(), {.parent = &Object()}).GetComponent<ButtonVehicle>();
        buttonVehicle->vehicleSync = this;
    }
    if (trafficCar)
        TakeOverFrom(*trafficCar);
}

void VehicleSync::TakeOverFrom(TrafficCar& trafficCar)
{
    // The car goes on at the speed the traffic car had, instead of standing still suddenly.
    if (const auto* rolling = trafficCar.Object().GetComponent<RigidBody>())
        Object().GetComponent<RigidBody>()->SetVelocity(rolling->Velocity());
    // He must sit before this call is over, or there would be nobody to drag out.
    if (PlayerAI* driver = seats.empty() ? nullptr : trafficCar.CreateDriver()) {
        driver->Initializing();
        if (auto* interaction = driver->Object().GetComponent<PlayerInteraction>()) {
            TakeSeat(seats.front(), *interaction, false, true);
            // Even an instant entry sits down through a routine. That is stopped and its work done
            // here, so that RequestEntering finds him sitting and drags him out.
            seats.front().EnteringExitingProcedure.Stop();
            Settle(seats.front());
        }
    }
    // The driver and the speed are taken before this, as the traffic car is given up from here on.
    if (TrafficController::Instance)
        TrafficController::Instance->MoveCarToPool(trafficCar);
    trafficCar.Object().SetActive(false);
}

// Gives -1 for someone who has no seat here. One who is still getting in or out has his.
int VehicleSync::GetSeatIDPlayer(const PlayerInteraction& player) const
{
    for (int i = static_cast<int>(seats.size()) - 1; i >= 0; i--) {
        if (seats[i].Player.Get() == &player)
            return i;
    }
    return -1;
}

bool VehicleSync::isPlayerInside() const
{
    return std::ranges::any_of(
        seats, [](const Seat& seat) { return seat.Player && !seat.Exiting && seat.Player->IsThePlayer(); });
}

// Where he is: the seat's own point is for one who takes his time.
Vector3 VehicleSync::PlaceToStepOut(const PlayerInteraction& occupant) const
{
    return occupant.Object().Position();
}

void VehicleSync::UnlockVehicle()
{
    isLocked = isLockedNoBought = false;
    // After the flags are cleared, as ChangeState would otherwise make it Locked again.
    if (buttonVehicle)
        buttonVehicle->ChangeState(ButtonVehicle::ButtonState::None);
}

void VehicleSync::EnableCarForDriver(bool canDrive)
{
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(false);
    if (!car)
        return;
    // True only for the player in the first seat; bots steer through LetBotDrive instead. The
    // first seat must therefore be the driver's.
    car->canDrive = canDrive && IsDriverSeatTaken() && seats.front().Player->IsThePlayer();
    if (!canDrive)
        car->LetGo();
}

void VehicleSync::StopRadio()
{
    // The reference is emptied in the same step, so none is left to a radio that is gone.
    Destroy(std::exchange(radio, nullptr).Get());
}

// Refuses a seat that does not exist, someone who already has one here, and a wreck.
bool VehicleSync::MayEnter(int seatID, const PlayerInteraction& player, bool forcedEnter) const
{
    if (seatID < 0 || seatID >= std::ssize(seats) || GetSeatIDPlayer(player) >= 0 || !player.CanBoard())
        return false;
    // Only a car that has never been used may be asleep.
    const auto* health = Object().GetComponent<VehicleHealth>();
    if ((health && health->isDestroyed) || (isInitalized && !Object().IsActiveInTree()))
        return false;
    // The player may take only the first seat while a bot drives, and a locked car only by force.
    if (player.IsThePlayer() && ((seatID != 0 && AI) || (IsLocked() && !forcedEnter)))
        return false;
    const Seat& seat = seats[seatID];
    // Free, or held by a driver who sits and can be dragged out, or, for one who forces his way
    // in, by someone being thrown out. Who is still getting in, or leaving by himself, keeps
    // others off.
    return !seat.Player || (seat.DriverSeat && seat.PlayerSitting) || (forcedEnter && seat.ForcedExiting);
}

void VehicleSync::RequestEntering(int seatID, PlayerInteraction& player, bool forcedEnter, bool instant)
{
    if (!MayEnter(seatID, player, forcedEnter))
        return;
    // Has to come before the seat is looked at: it may put the traffic car's driver there, who is
    // then dragged out below.
    InitializedAutonomousVehicle();
    // He gives up his old vehicle only once this one is sure to take him.
    if (player.inVehicle())
        player.InstantExitVehicle();
    Seat& seat = seats[seatID];
    if (seat.Player && seat.PlayerSitting)
        return DragOut(seat, player);
    // The one being thrown out has not finished his animation. He is put outside now, so that the
    // seat is free.
    if (seat.Player)
        FinishExit(seat);
    TakeSeat(seat, player, forcedEnter, instant);
}

void VehicleSync::DragOut(Seat& seat, PlayerInteraction& thief)
{
    if (thief.IsThePlayer()) {
        Achievements::IncreaseAchievement("thief", 1);
        PlaySound("dragged_out_of_car", &Object());
        PlaySound("man_get_out_1", &Object());
    }
    // Marks the seat as being left by force, which is what lets the thief in when he asks again
    // with forcedEnter.
    RequestExiting(*seat.Player, true);
    // Nobody steers now, so the car is held.
    if (car)
        car->brakingForceInput = 1;
    // The thief gets no seat here, only the animation and the car it concerns.
    thief.KickOutOtherPlayer(seat.KickOutPoint(), KickOutAnimationDuration, *this, true);
}

void VehicleSync::TakeSeat(Seat& seat, PlayerInteraction& player, bool forcedEnter, bool instant)
{
    // Stops what still ran for the seat, or an old routine could sit down or throw out the new
    // occupant.
    Free(seat);
    wasUsed = true;
    seat.Player = player;
    const float seconds = forcedEnter ? EnterAnimationShortenedDuration : EnterAnimationDuration;
    seat.EnteringExitingProcedure = StartRoutine(SitDown(&seat, instant ? 0 : seconds));
    player.EnterVehicle(*this, forcedEnter ? seat.AnimShortenedID : seat.AnimID);
    player.PinTo(seat.SeatPoint.Get());
    // One who forces his way in finds the door open, as the thrown-out driver left it.
    if (seat.Door)
        seat.Door->SetLocalEulerAngles(forcedEnter ? seat.DoorOpened : seat.DoorClosed);
    // At a forced entry of 2 seconds the door waits 1.7 and swings for 0.3, so it shuts as he
    // sits. An ordinary entry opens it first.
    if (instant)
        player.SitAtOnce(seat.AnimID);
    else
        MoveDoor(seat, forcedEnter ? CloseDoor(&seat, seconds - DoorSwing) : OpenAndCloseDoor(&seat, seconds));

    // Bots end here, without a radio. One in the driver's seat marks the car as driven by a bot,
    // which MayEnter asks for.
    if (!player.IsThePlayer()) {
        AI |= seat.DriverSeat;
        return OnBotEntering.Raise();
    }
    // Removed first, so that two never play at once.
    StopRadio();
    radio = SceneObject::Create("Radio", &Object());
    PlaySound("radio", radio.Get());
    OnPlayerEntering.Raise();
}

// Holds a pointer into the list of seats, as the other routines do, so that list must not grow or
// shrink while one runs.
Routine VehicleSync::SitDown(Seat* seat, float seconds)
{
    co_await Seconds(seconds);
    // He may have been destroyed during the wait.
    if (seat->Player)
        Settle(*seat);
}

// From here on the occupant can leave or be dragged out. In the driver's seat the car now obeys
// him: the player through canDrive, a bot through LetBotDrive.
void VehicleSync::Settle(Seat& seat)
{
    seat.PlayerSitting = true;
    if (seat.DriverSeat)
        EnableCarForDriver(true);
    if (seat.Player->IsThePlayer())
        return OnPlayerEntered.Raise();
    if (seat.DriverSeat)
        LetBotDrive(true);
    OnBotEntered.Raise();
}

void VehicleSync::LetBotDrive(bool drives)
{
    if (!car)
        return;
    car->isControlledByCarAi = drives;
    // A car that its bot has left is braked, so it does not roll on.
    car->brakingForceInput = drives ? 0 : 1;
    if (auto* carAI = Object().GetComponent<CarAI>())
        carAI->canDrive = drives;
}

void VehicleSync::RequestExiting(PlayerInteraction& player, bool forcedExit)
{
    const int seatID = GetSeatIDPlayer(player);
    // Someone still getting in, or already leaving, is not heard, so an exit cannot begin twice.
    if (seatID < 0 || !seats[seatID].PlayerSitting)
        return;
    Seat& seat = seats[seatID];
    const float seconds = forcedExit ? KickOutAnimationDuration : player.ExitSeconds();
    seat.ForcedExiting = forcedExit;
    seat.EnteringExitingProcedure = StartRoutine(StepOut(&seat, seconds));
    // After a forced exit the door stays open for the one who comes in. Otherwise it opens and
    // shuts within the exit.
    MoveDoor(seat, forcedExit ? OpenDoor(&seat, DoorDelay) : OpenAndCloseDoor(&seat, seconds * DoorShareOfExit));
    player.ExitVehicle(seat.AnimID, forcedExit);
    if (forcedExit)
        player.PinTo(seat.GetKickedOutPoint());
    // Comes last, as it raises the exit events, whose listeners then find the exit under way.
    RiseFrom(seat);
}

void VehicleSync::RequesExitingAll()
{
    for (const Seat& seat : seats) {
        // Those who do not sit yet are passed over by RequestExiting and stay.
        if (seat.Player)
            RequestExiting(*seat.Player, false);
    }
}

// Frees the seat without animation, and without moving the occupant or telling him that he is out;
// that is left to the caller. Works in any phase, even while he is still getting in.
void VehicleSync::ExitingInstant(PlayerInteraction& player)
{
    const int seatID = GetSeatIDPlayer(player);
    if (seatID < 0)
        return;
    Seat& seat = seats[seatID];
    // If he was already leaving, this was done, and the exit events would be raised a second time.
    if (!seat.Exiting)
        RiseFrom(seat);
    Free(seat);
}

// The car stops answering to the occupant, who still has his seat.
void VehicleSync::RiseFrom(Seat& seat)
{
    seat.PlayerSitting = false;
    seat.Exiting = true;
    if (seat.DriverSeat)
        EnableCarForDriver(false);
    if (seat.Player->IsThePlayer()) {
        StopRadio();
        return OnPlayerExit.Raise();
    }
    if (seat.DriverSeat) {
        AI = false;
        // Also brakes the car. When the player leaves, this is not reached and the brake is not
        // touched here.
        LetBotDrive(false);
    }
    if (auto* brain = seat.Player->Object().GetComponent<PlayerAI>())
        brain->ServerEvent_GotKickedOutOfCar();
    OnBotExit.Raise();
}

Routine VehicleSync::StepOut(Seat* seat, float seconds)
{
    co_await Seconds(seconds);
    FinishExit(*seat);
}

// Reached when the exit animation is over, or early from RequestEntering when another takes the
// seat.
void VehicleSync::FinishExit(Seat& seat)
{
    // Both are copied before Free wipes them from the seat.
    const Ref<PlayerInteraction> player = seat.Player;
    const bool wasForced = seat.ForcedExiting;
    Free(seat);
    if (!player)
        return;
    player->PinTo(wasForced ? seat.GetKickedOutPoint() : seat.EnterPoint.Get());
    // Only the player is checked against walls; bots stay at the point they are pinned to.
    if (player->IsThePlayer())
        player->Object().SetPosition(PlaceBeside(Object(), player->Object().Position()));
    player->Exited();
}

// Leaves the door alone, so a door in motion finishes its swing.
void VehicleSync::Free(Seat& seat)
{
    seat.EnteringExitingProcedure.Stop();
    seat.Player = nullptr;
    seat.PlayerSitting = seat.Exiting = seat.ForcedExiting = false;
}

void VehicleSync::MoveDoor(Seat& seat, Routine motion)
{
    // One motion at a time, or two would pull the door different ways.
    seat.LerpDoorAnimation.Stop();
    if (seat.Door)
        seat.LerpDoorAnimation = StartRoutine(std::move(motion));
}

Routine VehicleSync::OpenDoor(const Seat* seat, float delay)
{
    PlayDoorSound(openDoorSound);
    co_await Seconds(delay);
    co_await Swing(seat->Door, seat->DoorOpened);
}

Routine VehicleSync::CloseDoor(const Seat* seat, float delay)
{
    co_await Seconds(delay);
    co_await Swing(seat->Door, seat->DoorClosed);
    PlayDoorSound(closeDoorSound);
}

Routine VehicleSync::OpenAndCloseDoor(const Seat* seat, float seconds)
{
    co_await OpenDoor(seat, DoorDelay);
    // For 1.7 seconds, the share of a 2-second exit, it opens for 0.4 with the delay, waits 1.1
    // and shuts in 0.3. That makes 1.8, still before he walks off.
    co_await CloseDoor(seat, seconds - 2 * DoorSwing);
}

void VehicleSync::PlayDoorSound(const Ref<AudioClip>& clip) const
{
    if (clip)
        AudioSource::PlayAt(*clip, Object().Position(), DoorVolume).farDistance = 10;
}

void DescribeVehicleSync(Engine::Types& types)
{
    using Seat = VehicleSync::Seat;
    // The registered names differ from the members in places, such as "_seats" for seats, so
    // renaming a member does not call for changing its text.
    types.Add<Seat>("VehicleSync.Seat")
        .Field("DriverSeat", &Seat::DriverSeat)
        .Field("SeatPoint", &Seat::SeatPoint)
        .Field("EnterPoint", &Seat::EnterPoint)
        .Field("_getKickedOutPoint", &Seat::getKickedOutPoint)
        .Field("_kickOutPoint", &Seat::kickOutPoint)
        .Field("AnimID", &Seat::AnimID)
        .Field("AnimShortenedID", &Seat::AnimShortenedID)
        .Field("Door", &Seat::Door)
        .Field("DoorOpened", &Seat::DoorOpened)
        .Field("DoorClosed", &Seat::DoorClosed);
    types.Add<VehicleSync>("VehicleSync")
        .Base<Component>()
        .Field("_seats", &VehicleSync::seats)
        .Field("_aiPlayers", &VehicleSync::aiPlayers)
        .Field("OnPlayerEntering", &VehicleSync::OnPlayerEntering)
        .Field("OnPlayerEntered", &VehicleSync::OnPlayerEntered)
        .Field("OnPlayerExit", &VehicleSync::OnPlayerExit)
        .Field("OnBotEntering", &VehicleSync::OnBotEntering)
        .Field("OnBotEntered", &VehicleSync::OnBotEntered)
        .Field("OnBotExit", &VehicleSync::OnBotExit)
        .Field("EnterAnimationDuration", &VehicleSync::EnterAnimationDuration)
        .Field("EnterAnimationShortenedDuration", &VehicleSync::EnterAnimationShortenedDuration)
        .Field("KickOutAnimationDuration", &VehicleSync::KickOutAnimationDuration)
        .Field("buttonVehicle", &VehicleSync::buttonVehicle)
        .Field("cameraTargetPoint", &VehicleSync::cameraTargetPoint)
        .Field("openDoorSound", &VehicleSync::openDoorSound)
        .Field("closeDoorSound", &VehicleSync::closeDoorSound)
        .Field("isLocked", &VehicleSync::isLocked)
        .Operation("RequesExitingAll", &VehicleSync::RequesExitingAll)
        .Operation("LockVehicle", &VehicleSync::LockVehicle)
        .Operation("UnlockVehicle", &VehicleSync::UnlockVehicle);
}
