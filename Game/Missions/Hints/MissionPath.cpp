/*
 * Keeps one goal for each world and finds the way that the player has to take to it. Enabled
 * MissionPaths compete through a shared priority: Claim raises it, and whoever matches it writes
 * his target and position on each update. indicatorDirection reads that goal, looks for work left
 * on it and mostly leaves the route to DirectionTo, which treats drivers and walkers differently.
 * When a leader is disabled the priority falls to 0, and the others claim it again on their next
 * update.
 */
#include "Game/Missions/Hints/MissionPath.h"

#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/MissionProgressInterface.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Missions/Triggers/TriggerGame.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

using Engine::NavigationMesh;

// The position is kept apart from the target and stays at its last value when OnDisabled clears
// the target.
struct Goal {
    Vector3 position;
    int priority = 0;
    Ref<SceneObject> target;
};

// The player on foot, or what he drives.
const SceneObject& Traveller()
{
    const IRide* ride = Player::Instance->playerInteraction->Ride();
    return ride ? ride->Body() : Player::Instance->Object();
}

// Metres that a driver looks ahead: farther the faster he is, so that he can brake before a bend.
float SightOf(const SceneObject& vehicle)
{
    constexpr float foresight = 0.75f; // Seconds.
    const auto* body = vehicle.GetComponent<RigidBody>();
    // At 10 m/s he looks 7.5 m ahead. Up to 8 m/s it stays at 6 m, from 16 m/s at 12 m, and
    // without a body it is 6 m too.
    return std::clamp(body ? body->Velocity().Length() * foresight : 0, 6.0f, 12.0f);
}

// Without steered wheels it turns on the spot.
bool NeedsRoomToTurn(const SceneObject& vehicle)
{
    const auto* machine = vehicle.GetComponent<VehicleController>();
    // What has no VehicleController is taken to need room.
    return !machine || !machine->steeredWheels.empty();
}

// Where he steers for at the wheel.
Vector3 PlaceOnRoad(const SceneObject& vehicle, Vector3 goal)
{
    // Where no way is found he steers straight for the goal.
    const Vector3 place = NavigationMesh::PlaceAhead(vehicle, goal, SightOf(vehicle)).value_or(goal);
    return NeedsRoomToTurn(vehicle) ? NavigationMesh::OverFreeShoulder(vehicle, place) : place;
}

// To what still stands, not to the middle of the plot. Who is at work drives over what has fallen.
Vector3 DirectionToWork(const SceneObject& target)
{
    constexpr float atWork = 8; // Metres.
    const Vector3 from = Traveller().Position();
    const auto* site = target.GetComponentInChildren<MissionProgressInterface>();
    const auto work = site ? site->NextWorkFrom(from) : std::nullopt;
    const Vector3 way = (work.value_or(target.Position()) - from).Flat();
    // With work 5 m away the arrow points straight at it; at 30 m, or with no work left, it
    // follows the route. The way is flat, so the place asked for lies at the traveller's own
    // height.
    return work && way.Length() < atWork ? way.Normalized() : MissionPath::DirectionTo(from + way);
}

// A car to take, a fight, somebody to arrest, a place to reach that does not take him in his car.
bool IsForWalkers(const SceneObject& goal)
{
    // Comes first and settles the matter for a goal in a car: he has to walk until he sits in it,
    // whatever else the goal carries.
    if (const auto* car = goal.GetComponentInParents<VehicleSync>())
        return !car->isPlayerInside();
    // A trigger that accepts what he is driving now lets him stay seated, even if the goal also
    // has one of the components tested below.
    if (const auto* place = goal.GetComponent<TriggerGame>(); place && place->IsDriverWelcome(Traveller()))
        return false;
    return goal.GetComponent<CombatZone>() || goal.GetComponent<MissionTarget>() || goal.GetComponent<PlayerAI>();
}

} // namespace

// Needs a Player, for which indicatorDirection tests beforehand. Without a route in the mesh, the
// place itself is the next point.
Vector3 MissionPath::DirectionTo(Vector3 place)
{
    const SceneObject& traveller = Traveller();
    const Vector3 from = traveller.Position();
    const Vector3 next = Player::Instance->playerInteraction->Ride()
        ? PlaceOnRoad(traveller, place)
        : NavigationMesh::NextTurn(from, place).value_or(place);
    return (next - from).Normalized();
}

Vector3 MissionPath::indicatorDirection()
{
    const SceneObject* target = World::Current().Room<Goal>().target.Get();
    return target && Player::Instance ? DirectionToWork(*target) : Vector3::Zero();
}

Vector3& MissionPath::missionPosition()
{
    return World::Current().Room<Goal>().position;
}

int& MissionPath::currentPriority()
{
    return World::Current().Room<Goal>().priority;
}

bool MissionPath::MustGetOut()
{
    constexpr float near = 20; // Metres. Enemies shoot from about there.
    if (!Player::Instance)
        return false;
    const auto isNear = [](const SceneObject& object) {
        return Distance(object.Position(), Player::Instance->Object().Position()) < near;
    };
    const SceneObject* target = World::Current().Room<Goal>().target.Get();
    if (target && IsForWalkers(*target) && isNear(*target))
        return true;
    // On its pad he has only to wait.
    return VehiclesController::Instance && HoldProgress::Current().GetInVehicleProgressValue == 0
        && std::ranges::any_of(VehiclesController::Instance->vehiclesDrivers, [&](const Ref<VehicleDriver>& machine) {
               // This holds without a goal as well: a machine with nobody at the wheel and its
               // button lit is enough, if it is within 20 m.
               return machine && !machine->isDriverInside() && machine->inGameButtonHighlight
                   && machine->inGameButtonHighlight->IsActive() && isNear(machine->Object());
           });
}

bool MissionPath::LeadsTo(const SceneObject& object)
{
    const SceneObject* target = World::Current().Room<Goal>().target.Get();
    return target && target->IsBelow(object);
}

void MissionPath::OnWake()
{
    if (!missionTarget)
        missionTarget = Object();
}

void MissionPath::OnDisabled()
{
    // One that does not lead must not wipe out the goal of another. One of equal priority does
    // clear it, and the other writes it again on its next update.
    if (currentPriority() != priority)
        return;
    currentPriority() = 0;
    World::Current().Room<Goal>().target = nullptr;
}

void MissionPath::OnUpdate()
{
    WriteGoal();
}

bool MissionPath::Claim()
{
    // With 3 as the shared value, a priority of 1 leaves it and fails, while 5 raises it and wins.
    // Equals both succeed, so the last to update sets the goal.
    currentPriority() = std::max(currentPriority(), priority);
    return currentPriority() == priority;
}

bool MissionPath::WriteGoal()
{
    // Claim runs first, so the priority is held even while there is no target or player.
    if (!Claim() || !missionTarget || !Player::Instance)
        return false;
    World::Current().Room<Goal>().target = missionTarget;
    missionPosition() = missionTarget->Position();
    return true;
}

void DescribeMissionPath(Engine::Types& types)
{
    types.Add<MissionPath>("MissionPath")
        .Base<Component>()
        .Field("missionTarget", &MissionPath::missionTarget)
        .Field("priority", &MissionPath::priority);
}
