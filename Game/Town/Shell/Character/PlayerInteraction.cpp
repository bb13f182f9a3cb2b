/*
 * Takes a character through walking, riding, dragging a driver out and handcuffing, and keeps
 * body, controls and animation in step. Ways into a vehicle meet in BecomePassenger and ways out
 * in BecomeWalker; both use SetBlocked, which switches movement, colliders and weapons together.
 * While transformToStickTo is set, OnLateUpdate holds the body at that point. For a car, getting
 * in and out begins as a request to VehicleSync, while a VehicleDriver is entered and left
 * directly. The trigger methods gather the buttons of the cars within reach, for NearestOffer to
 * choose from.
 */
#include "Game/Town/Shell/Character/PlayerInteraction.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/ManageTPController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Placement/Turning.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleEnter.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

namespace {

constexpr float FastestStepOut = 15; // Kilometres an hour. Out of a faster car one leaps.
constexpr float StepOutSeconds = 2.45f;
constexpr float LeapOutSeconds = 0.5f;
constexpr float HopSeconds = 0.45f;
constexpr float HandcuffReach = 2.5f; // Metres.
constexpr float HandcuffSeconds = 6;
constexpr const char* Locomotion = "Idle Walk Run Blend";

struct PlayerSeating {
    Event<bool> changed;
};

// A missing component is passed over, so SetBlocked can serve bodies that are fitted out
// differently.
template<class T>
void EnableOn(const SceneObject& body, bool enabled)
{
    if (auto* component = body.GetComponent<T>())
        component->SetEnabled(enabled);
}

// The police drag a driver out to arrest him, not to take his car.
bool StaysOutside()
{
    return MultiProjectTypeConfig::ItsProjectType({MultiProjectTypeEnum::Farrowind});
}

// Accepts null, so the triggers can hand over the result of GetComponent for whatever collider
// they met.
ButtonVehicle* ButtonOf(const VehicleEnter* zone)
{
    return zone && zone->vehicleSync ? zone->vehicleSync->buttonVehicle.Get() : nullptr;
}

} // namespace

PlayerInteraction* PlayerInteraction::OfThePlayer()
{
    return Player::Instance ? Player::Instance->playerInteraction.Get() : nullptr;
}

bool PlayerInteraction::PlayerInVehicle()
{
    const PlayerInteraction* player = OfThePlayer();
    return player && player->inVehicle();
}

Event<bool>& PlayerInteraction::PlayerInOutVehicleEvent()
{
    return World::Current().Room<PlayerSeating>().changed;
}

void PlayerInteraction::OnWake()
{
    player = Object().GetComponent<Player>();
    // Listeners begin with the player on foot, before any vehicle is entered.
    if (IsThePlayer())
        PlayerInOutVehicleEvent().Raise(false);
}

bool PlayerInteraction::IsThePlayer() const
{
    return player && player->isPlayer;
}

bool PlayerInteraction::IsDown() const
{
    return player && player->healthModule && player->healthModule->IsUnconscious();
}

void PlayerInteraction::OnUpdate()
{
    // Stands before the check for the player, as anyone who puts on handcuffs has to be released
    // from it.
    if (isPuttingHandcuff && Clock::Time() >= handcuffingUntil)
        EndHandcuffing();
    // A press of the handcuff button while he drags a driver out is remembered, since CanBoard
    // would refuse it then. The first frame after the dragging uses it up.
    if (IsThePlayer() && GameInput::Ins) {
        GameInput::Ins->getOUT = false;
        // With both hands on a driver he can only mean to.
        if (draggingOut.IsRunning())
            meansToArrest |= GameInput::Ins->tryHandcuff;
        else if (std::exchange(meansToArrest, false) || GameInput::Ins->tryHandcuff)
            FindAndHandcuff();
    }
    // It was put away, or went with its scene.
    if (inVehicle() && !(Ride() && Ride()->Body().IsActiveInTree()))
        InstantExitVehicle();
}

void PlayerInteraction::OnDisabled()
{
    WithdrawAll();
    // OnUpdate no longer runs to end it by time, and the body would come back with its weapons
    // hidden and the flag still set.
    if (isPuttingHandcuff)
        EndHandcuffing();
}

void PlayerInteraction::EndHandcuffing()
{
    isPuttingHandcuff = false;
    // If he has been blocked in the meantime, by a seat or by handcuffs of his own, the weapons
    // stay hidden.
    ShowWeapons(!isBlocked);
    // Another clip may have taken over before the time was up; that one is left to play.
    if (player && player->animator && player->animator->IsPlaying("Handcuff"))
        player->animator->Play(Locomotion);
}

void PlayerInteraction::FindAndHandcuff()
{
    const auto* brain = Object().GetComponent<PlayerAI>();
    if (!brain || isBlocked || !CanBoard())
        return;
    // The brain serves only to search here; the player's body needs one for that too.
    const Health* enemy = brain->FindClosestEnemy(GameLayers::Characters, HandcuffReach);
    if (auto* interaction = enemy ? enemy->Object().GetComponent<PlayerInteraction>() : nullptr)
        Handcuff(*interaction);
}

void PlayerInteraction::Handcuff(PlayerInteraction& enemy)
{
    if (player && player->mmaModule)
        player->mmaModule->CancelBlow();
    if (player)
        player->LowerGun();
    ShowWeapons(false);
    // Must come before enemy.Handcuffed, which puts the enemy at this body's position with its
    // rotation. Afterwards there would be no direction left to turn to.
    TurnTowards(Object(), enemy.Object().Position() - Object().Position(), 1);
    Play("Handcuff");
    if (GameInput::Ins)
        GameInput::Ins->tryHandcuff = false;
    isPuttingHandcuff = true;
    // Begun at 20, it ends in the first update from 26 on, whatever the clip does.
    handcuffingUntil = Clock::Time() + HandcuffSeconds;
    PlaySound("handcuff", &Object());
    Achievements::IncreaseAchievement("handcuff", 1);
    enemy.Handcuffed(Object());
}

void PlayerInteraction::Handcuffed(const SceneObject& policeman)
{
    if (player && player->mmaModule)
        player->mmaModule->CancelBlow();
    isHandcuffed = true;
    SetBlocked(true);
    Play("Handcuffed");
    // Both bodies now stand in one spot. SetBlocked has switched the enemy's colliders off and
    // made him kinematic beforehand, so they do not push each other apart.
    Object().SetPose(policeman.Position(), policeman.Rotation());
    HandcuffedEvent.Raise();
    OnPlayerImmobilized.Raise();
    if (player && player->healthModule)
        player->healthModule->DropMoney();
    if (auto* brain = Object().GetComponent<PlayerAI>())
        brain->Stop();
}

void PlayerInteraction::ShowWeapons(bool areShown)
{
    if (player && player->weaponsController)
        player->weaponsController->ShowWeapons(areShown);
}

void PlayerInteraction::OnTriggerStay(Collider& other)
{
    if (!IsThePlayer())
        return;
    const auto* zone = other.Object().GetComponent<VehicleEnter>();
    ButtonVehicle* button = ButtonOf(zone);
    // Checked again as long as he stands in the zone, so the offer comes and goes with
    // CanPlayerEnter without his stepping out.
    if (button && zone->CanPlayerEnter())
        Offer(*button);
    else if (button)
        Withdraw(*button);
}

void PlayerInteraction::OnTriggerExit(Collider& other)
{
    if (ButtonVehicle* button = ButtonOf(other.Object().GetComponent<VehicleEnter>()))
        Withdraw(*button);
}

void PlayerInteraction::Offer(ButtonVehicle& button)
{
    if (!IsThePlayer() || isBlocked)
        return;
    // The state is set at each call, but the button enters the list only once.
    button.ChangeState(ButtonVehicle::ButtonState::GetIn);
    if (std::find(offers.begin(), offers.end(), &button) == offers.end())
        offers.emplace_back(button);
}

void PlayerInteraction::Withdraw(ButtonVehicle& button)
{
    // Only a button in his own list is set back. A bot that leaves a zone has no offers and so
    // does not take the player's button away.
    if (std::erase(offers, &button) > 0)
        button.ChangeState(ButtonVehicle::ButtonState::None);
}

// A trigger does not report one whose collider is switched off inside it.
void PlayerInteraction::WithdrawAll()
{
    // The list is emptied before the buttons are told, so the loop runs over a copy that nothing
    // else changes.
    for (const Ref<ButtonVehicle>& button : std::exchange(offers, {})) {
        if (button)
            button->ChangeState(ButtonVehicle::ButtonState::None);
    }
}

ButtonVehicle* PlayerInteraction::NearestOffer() const
{
    // From a step ahead, so that he chooses between two by turning.
    const Vector3 reach = Object().ToWorld(Vector3::Forward() * 1.5f);
    // Measured from 1.5 m ahead, a button 1 m in front is 0.5 away and one 1 m behind is 2.5;
    // turning round swaps them.
    const auto away = [&](const ButtonVehicle& button) { return Distance(button.Object().Position(), reach); };
    ButtonVehicle* nearest = nullptr;
    for (const Ref<ButtonVehicle>& button : offers) {
        const bool shows = button && button->IsActiveAndEnabled() && button->ShowsGetIn();
        if (shows && (!nearest || away(*button) < away(*nearest)))
            nearest = button.Get();
    }
    return nearest;
}

// Without a fade, since the body changes its place in the same moment.
void PlayerInteraction::Play(const std::string& state)
{
    if (player && player->animator)
        player->animator->CrossFade(state, 0);
}

void PlayerInteraction::OnLateUpdate()
{
    if (!transformToStickTo)
        return;
    const SceneObject& point = *transformToStickTo;
    // Without a hop the share is 1 and he sits at the point at once. 0.09 s into a hop of 0.45 s
    // it is 0.2.
    const float share = hop ? static_cast<float>(Clock::Time() - hop->began) / HopSeconds : 1;
    if (share >= 1) {
        hop.reset();
        return Object().SetPose(point.Position(), point.Rotation());
    }
    constexpr float height = 0.5f; // Metres above the straight way, in its middle.
    // A parabola that is 0 at both ends: half way 4 * 0.5 * 0.5 * 0.5 = 0.5 m, at a quarter 0.375
    // m.
    const Vector3 lift = Vector3::Up() * (4 * height * share * (1 - share));
    // The start is fixed but the end is read anew each frame, so he still lands on the seat if the
    // vehicle moves.
    Object().SetPose(Lerp(hop->position, point.Position(), share) + lift, Lerp(hop->rotation, point.Rotation(), share));
}

void PlayerInteraction::HopInto(SceneObject& seat)
{
    constexpr float farthest = 6; // Metres. From elsewhere he is there at once.
    // Noted before PinTo, which moves the body to the seat and clears any hop.
    const Hop begin{Object().Position(), Object().Rotation(), Clock::Time()};
    PinTo(&seat);
    const bool hops = Distance(begin.position, seat.Position()) < farthest;
    if (hops) {
        hop = begin;
        // Undoes the move that PinTo has just made, so that he is not seen on the seat before the
        // leap.
        Object().SetPose(begin.position, begin.rotation);
    }
    if (player && player->animator)
        player->animator->CrossFade("EnterVehicle0", hops ? HopSeconds : 0);
}

void PlayerInteraction::PinTo(SceneObject* point)
{
    transformToStickTo = point;
    // A hop left from the last point would otherwise carry him from an old place to the new one.
    // When he is let go, only his heading is kept, so he stands upright after a tilted seat.
    hop.reset();
    if (point)
        Object().SetPose(point->Position(), point->Rotation());
    else
        Object().SetEulerAngles({0, Object().EulerAngles().y, 0});
}

void PlayerInteraction::SetBlocked(bool blocked)
{
    isBlocked = blocked;
    ShowWeapons(!blocked);
    WithdrawAll();
    if (!player)
        return;
    if (player->thirdPersonController)
        player->thirdPersonController->BlockPlayer(blocked, false);
    if (player->animator) {
        player->animator->SetBool("FreeFall", false);
        player->animator->SetFloat("Speed", 0);
    }
    // Who lies has nothing to stand on until he gets up.
    const bool stands = !blocked && !IsDown();
    // Only the player is moved by a CharacterController; a bot never gets his switched on here.
    EnableOn<CharacterController>(Object(), stands && IsThePlayer());
    EnableOn<CapsuleCollider>(Object(), stands);
    EnableOn<NavigationAgent>(Object(), stands);
    // Kinematic whenever he does not stand, so that gravity and blows do not pull him from the
    // point he is pinned to.
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(!stands);
}

void PlayerInteraction::BecomePassenger(IRide& vehicle)
{
    SetBlocked(true);
    ride = vehicle;
    // Raised last, so that listeners already find him blocked and with his ride set.
    if (IsThePlayer())
        PlayerInOutVehicleEvent().Raise(true);
}

void PlayerInteraction::BecomeWalker()
{
    // He is let go first and unblocked after, so the colliders come back on an upright body.
    // Whoever calls this has to have put him at the place where he is to stand.
    PinTo(nullptr);
    ride.reset();
    SetBlocked(false);
    Play(Locomotion);
    if (!IsThePlayer())
        return;
    if (player->manageTPController)
        player->manageTPController->StickCameraToPlayer();
    PlayerInOutVehicleEvent().Raise(false);
}

void PlayerInteraction::GetInVehicle(VehicleDriver& vehicleDriver)
{
    if (!IsThePlayer() || IsDown() || Ride() == &vehicleDriver)
        return;
    // Leaves the former vehicle before the camera turns to the new one, since BecomeWalker gives
    // the picture back to the player.
    InstantExitVehicle();
    if (player->manageTPController)
        player->manageTPController->StickCameraToVehicle(vehicleDriver.cameraParameters);
    BecomePassenger(vehicleDriver);
    vehicleDriver.DriverEnter(*this);
}

void PlayerInteraction::GetInVehicleDelayed(VehicleDriver& vehicleDriver, float delay)
{
    StartRoutine(GetInAfter(vehicleDriver, delay));
}

Routine PlayerInteraction::GetInAfter(Ref<VehicleDriver> vehicleDriver, float delay)
{
    co_await Seconds(delay);
    // The vehicle can vanish during the wait; the reference is then empty and nothing happens.
    // Whether he may still enter is checked afresh by GetInVehicle.
    if (vehicleDriver)
        GetInVehicle(*vehicleDriver);
}

void PlayerInteraction::GetInVehicle(VehicleSync& vehicleSync)
{
    if (IsThePlayer())
        vehicleSync.RequestEntering(0, *this);
}

bool PlayerInteraction::IsStealingCar() const
{
    return draggingOut.IsRunning() && !StaysOutside();
}

VehicleSync* PlayerInteraction::myVehicle() const
{
    // Null both on foot and in the other kind of vehicle, so the result also serves as the test
    // for a car.
    return dynamic_cast<VehicleSync*>(Ride());
}

VehicleDriver* PlayerInteraction::myVehicleDriver() const
{
    return dynamic_cast<VehicleDriver*>(Ride());
}

bool PlayerInteraction::CanBoard() const
{
    return !IsDown() && !isHandcuffed && !isPuttingHandcuff && !draggingOut.IsRunning();
}

void PlayerInteraction::EnterVehicle(VehicleSync& vehicleToEnter, int animID)
{
    // The speed of an earlier exit must not decide whether he leaps out of this car.
    currentVehicleVelocity = 0;
    if (IsThePlayer() && player->manageTPController) {
        // A car without a camera point of its own is followed as a whole.
        const Ref<SceneObject>& target = vehicleToEnter.cameraTargetPoint;
        player->manageTPController->StickCameraToVehicle(target ? *target : vehicleToEnter.Object());
    }
    BecomePassenger(vehicleToEnter);
    Play("EnterVehicle" + std::to_string(animID));
}

void PlayerInteraction::SitAtOnce(int animID)
{
    Play("Seated" + std::to_string(animID));
}

void PlayerInteraction::GetOutVehicle()
{
    VehicleSync* car = myVehicle();
    if (!car) {
        // Asked beforehand, because InstantExitVehicle clears the ride. The clip follows
        // afterwards, as BecomeWalker starts the walking one.
        const bool jumpsDown = myVehicleDriver() && !IsDown();
        InstantExitVehicle();
        if (jumpsDown)
            Play("Land");
        return;
    }
    // Without a seat of his, or with nobody marked as sitting in it, there is nothing to ask for,
    // and the negative number must not reach the list.
    const int seatID = car->GetSeatIDPlayer(*this);
    if (seatID < 0 || !car->seats[seatID].PlayerSitting)
        return;
    // Noted at the moment of asking. ExitSeconds and Exited judge by this speed later, even if the
    // car has slowed by then.
    if (const auto* motor = car->Object().GetComponent<CarController>())
        currentVehicleVelocity = motor->currentSpeed;
    car->RequestExiting(*this, false);
}

float PlayerInteraction::ExitSeconds() const
{
    // At 40 km/h he is out in 0.5 s, at 10 or exactly 15 in 2.45 s.
    return currentVehicleVelocity > FastestStepOut ? LeapOutSeconds : StepOutSeconds;
}

void PlayerInteraction::ExitVehicle(int animID, bool forcedExit)
{
    Play(forcedExit ? "GetKickedOut" : "ExitVehicle" + std::to_string(animID));
}

void PlayerInteraction::Exited()
{
    // Fetched before BecomeWalker, which clears the ride it is reached through.
    const auto* body = Ride() ? Ride()->Body().GetComponent<RigidBody>() : nullptr;
    BecomeWalker();
    // The fall comes after BecomeWalker, which would otherwise start the walking clip and switch
    // the colliders over it.
    if (currentVehicleVelocity > FastestStepOut && body && player && player->healthModule)
        player->healthModule->FallFromVehicle(VehicleType::Car, body->Velocity());
}

void PlayerInteraction::KickOutOtherPlayer(
    SceneObject* pointToTeleport, float animDuration, VehicleSync& vehicle, bool forcedEnter)
{
    // Blocked before he is pinned, so that his own movement and colliders are off by the time he
    // is put beside the door.
    SetBlocked(true);
    PinTo(pointToTeleport);
    Play("KickOut");
    draggingOut = StartRoutine(DragOut(animDuration, vehicle, forcedEnter));
}

Routine PlayerInteraction::DragOut(float seconds, Ref<VehicleSync> vehicle, bool forcedEnter)
{
    co_await Seconds(seconds);
    // Cleared before the request, since CanBoard refuses while the dragging runs. It also keeps
    // InstantExitVehicle from stopping this routine from within.
    draggingOut = {};
    // He is only placed there; BecomeWalker below lets him go again on that spot.
    if (vehicle && StaysOutside())
        PinTo(vehicle->seats.front().GetKickedOutPoint());
    else if (vehicle)
        vehicle->RequestEntering(0, *this, forcedEnter);
    // Reached without a seat if the car is gone, the request has not seated him, or he stays
    // outside. Without this he would remain blocked and pinned.
    if (!inVehicle())
        BecomeWalker();
}

void PlayerInteraction::InstantExitVehicle()
{
    if (!inVehicle() && !draggingOut.IsRunning())
        return;
    // Otherwise the routine would go on after its wait and ask for the seat although he has left.
    draggingOut.Stop();
    // Held here because BecomeWalker clears the ride, while the vehicle is still needed to release
    // him. If only the dragging was broken off, this is empty and he stays where he stands.
    const Ref<IRide> vehicle = Ride();
    if (vehicle)
        Object().SetPosition(vehicle->PlaceToStepOut(*this));
    BecomeWalker();
    // Last, so that the vehicle deals with someone who no longer rides in it.
    if (vehicle)
        vehicle->Release(*this);
}

void DescribePlayerInteraction(Engine::Types& types)
{
    types.Add<PlayerInteraction>("PlayerInteraction")
        .Base<Component>()
        .Field("HandcuffedEvent", &PlayerInteraction::HandcuffedEvent)
        .Field("OnPlayerImmobilized", &PlayerInteraction::OnPlayerImmobilized)
        .Operation("FindAndHandcuff", &PlayerInteraction::FindAndHandcuff)
        .Operation("GetOutVehicle", &PlayerInteraction::GetOutVehicle);
}
