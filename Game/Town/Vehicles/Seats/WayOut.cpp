/*
 * Finds out where somebody can stand after leaving a vehicle. StepBeside tries up to four steps
 * and asks CanWalk about each; CanWalk probes the path and the standing place, and IsInTheWay
 * decides which of the colliders found there count. Nothing is kept between calls, so an answer
 * holds only for the moment of asking.
 */
#include "Game/Town/Vehicles/Seats/WayOut.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"

#include <algorithm>

namespace {

bool IsInTheWay(const Collider& collider, const SceneObject& vehicle, Traffic traffic)
{
    constexpr float heaviest = 300; // Kilograms.
    const RigidBody* body = collider.Body();
    // A collider without a body bars the way, and so does a kinematic body or one of exactly 300
    // kg.
    const bool isLoose = body && !body->IsKinematic() && body->Mass() < heaviest;
    const bool drivesOn = traffic == Traffic::DrivesOn && body && body->Object().GetComponent<TrafficCar>();
    return !isLoose && !drivesOn && !GameLayers::Characters.Has(collider.Layer())
        && !(body && &body->Object() == &vehicle);
}

} // namespace

// Low enough to meet a fence, behind which he might be shut in.
bool CanWalk(const SceneObject& vehicle, Vector3 from, Vector3 to, Traffic traffic)
{
    constexpr float hipHeight = 0.8f;
    constexpr float bodyRadius = 0.45f;
    const Vector3 lift = vehicle.Up() * hipHeight;
    // All hits are needed, not just the nearest: that may be the vehicle itself, with a wall
    // behind it.
    const auto ahead = Physics::RaycastAll(
        from + lift, (to - from).Normalized(), Distance(from, to), Physics::QueryLayers, Engine::Triggers::Ignore);
    // The ray has no width, so this looks for room at the end. The sphere starts 0.8 - 0.45 = 0.35
    // m above the target, so a lower kerb does not count.
    const auto around = Physics::OverlapSphere(to + lift, bodyRadius, Physics::QueryLayers, Engine::Triggers::Ignore);
    const auto bars = [&](const Collider& collider) { return IsInTheWay(collider, vehicle, traffic); };
    return std::ranges::none_of(ahead, [&](const Engine::RayHit& hit) { return bars(*hit.collider); })
        && std::ranges::none_of(around, [&](const Collider* collider) { return bars(*collider); });
}

std::optional<Vector3> StepBeside(const SceneObject& vehicle, Vector3 from, float aside, float along)
{
    std::optional<Vector3> narrow;
    for (const Vector3 step :
        {vehicle.Right() * aside, vehicle.Right() * -aside, vehicle.Forward() * -along, vehicle.Forward() * along}) {
        if (!CanWalk(vehicle, from, from + step))
            continue;
        // A step of 2 m is taken at once only if 3 m are free as well.
        if (CanWalk(vehicle, from, from + step * 1.5f))
            return step;
        // Between the vehicle and a wall he might be shut in: only where no side is better.
        if (!narrow)
            narrow = step;
    }
    return narrow;
}
