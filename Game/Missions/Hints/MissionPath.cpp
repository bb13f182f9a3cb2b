#include "Game/Missions/Hints/MissionPath.h"

#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Hints/ClearWays.h"
#include "Game/Missions/MissionProgressInterface.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

struct Goal {
    Vector3 direction;
    Vector3 position;
    int priority = 0;
    Ref<SceneObject> target;
};

// Whether he is so fast and so near that he must brake now to turn there.
bool IsTimeToTurnAt(Vector3 corner)
{
    constexpr float reaction = 0.3f; // Seconds.
    constexpr float braking = 8;     // Metres a second, each second.
    const IRide* ride = Player::Instance->playerInteraction->Ride();
    const auto* body = ride ? ride->Body().GetComponent<RigidBody>() : nullptr;
    if (!body)
        return false;
    const Vector3 way = (corner - ride->Body().Position()).Flat();
    const float speed = Dot(body->Velocity(), way.Normalized());
    return speed > 0 && way.Length() < speed * (reaction + speed / (2 * braking));
}

// To what still stands, not to the middle of the plot.
Vector3 GoalAt(const SceneObject& target, Vector3 from)
{
    const auto* site = target.GetComponent<MissionProgressInterface>();
    return (site ? site->NextWorkFrom(from) : std::nullopt).value_or(target.Position());
}

} // namespace

Vector3 MissionPath::NextTowards(Vector3 goal)
{
    const Vector3 from = Player::Instance->Object().Position();
    // Who walks takes gardens and alleys too.
    const bool walks = !Player::Instance->playerInteraction->Ride();
    if (const auto turn = walks ? Engine::NavigationMesh::NextTurn(from, goal) : std::nullopt)
        return *turn;
    if (!ClearWays::Ins)
        return goal;
    const Vector3 next = ClearWays::Ins->NextTowards(goal, from);
    return IsTimeToTurnAt(next) ? ClearWays::Ins->NextTowards(goal, next) : next;
}

Vector3& MissionPath::indicatorDirection()
{
    return World::Current().Room<Goal>().direction;
}

Vector3& MissionPath::missionPosition()
{
    return World::Current().Room<Goal>().position;
}

int& MissionPath::currentPriority()
{
    return World::Current().Room<Goal>().priority;
}

bool MissionPath::IsBesideCarToTake()
{
    constexpr float near = 10; // Metres.
    const auto isNear = [](const Component& vehicle) {
        return Distance(vehicle.Object().Position(), Player::Instance->Object().Position()) < near;
    };
    const SceneObject* target = World::Current().Room<Goal>().target.Get();
    const auto* car = target ? target->GetComponentInParents<VehicleSync>() : nullptr;
    if (!Player::Instance)
        return false;
    if (car && !car->IsDriverSeatTaken() && isNear(*car))
        return true;
    // On its pad he has only to wait.
    return VehiclesController::Instance && HoldProgress::Current().GetInVehicleProgressValue == 0
        && std::ranges::any_of(VehiclesController::Instance->vehiclesDrivers, [&](const Ref<VehicleDriver>& machine) {
               return machine && !machine->isDriverInside() && machine->inGameButtonHighlight
                   && machine->inGameButtonHighlight->IsActive() && isNear(*machine);
           });
}

void MissionPath::OnWake()
{
    if (!missionTarget)
        missionTarget = Object();
}

void MissionPath::OnDisabled()
{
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
    currentPriority() = std::max(currentPriority(), priority);
    return currentPriority() == priority;
}

bool MissionPath::WriteGoal()
{
    if (!Claim() || !missionTarget || !Player::Instance)
        return false;
    World::Current().Room<Goal>().target = missionTarget;
    missionPosition() = missionTarget->Position();
    const Vector3 from = Player::Instance->Object().Position();
    indicatorDirection() = (NextTowards(GoalAt(*missionTarget, from)) - from).Normalized();
    return true;
}

void DescribeMissionPath(Engine::Types& types)
{
    types.Add<MissionPath>("MissionPath")
        .Base<Component>()
        .Field("missionTarget", &MissionPath::missionTarget)
        .Field("priority", &MissionPath::priority);
}
