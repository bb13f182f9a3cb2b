/*
 * Links waypoints into a graph and sends on whoever enters their areas. On footpaths the trigger
 * only notes itself as the walker's current waypoint; on roads it picks the car's next goal, after
 * several tests that the car really is on its way through here. The look-ups return the waypoint
 * itself when nothing follows, which callers must expect.
 */
#include "Game/Town/People/AIWaypointSystem.h"

#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/People/WeightedRandomBag.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"

#include <algorithm>

void AIWaypointSystem::OnWake()
{
    // A link to itself would look like a dead end, since a returned self means that nothing
    // follows.
    std::erase(nextWaypoints, this);
}

AIWaypointSystem& AIWaypointSystem::GetNextAIWaypoint(Vector3 direction)
{
    constexpr float leastWeight = 0.1f; // Nobody is bound to go on for ever.
    WeightedRandomBag<AIWaypointSystem*> bag;
    for (const Ref<AIWaypointSystem>& next : nextWaypoints) {
        // The weight is the distance gained along the direction, so far ones ahead count more.
        // With a unit direction, 10 metres ahead weighs 10 and 10 metres behind 0.1. A zero
        // direction gives each 0.1.
        if (next)
            bag.AddEntry(
                next.Get(), std::max(Dot(direction, next->Object().Position() - Object().Position()), leastWeight));
    }
    AIWaypointSystem* drawn = bag.GetRandom();
    return drawn ? *drawn : *this;
}

AIWaypointSystem& AIWaypointSystem::GetNextTowards(Vector3 place)
{
    AIWaypointSystem* nearest = nullptr;
    const auto distance = [&](const AIWaypointSystem& one) { return Distance(one.Object().Position(), place); };
    for (const Ref<AIWaypointSystem>& next : nextWaypoints) {
        // Compares only the followers with each other, so the choice can still lie farther from
        // the place than this waypoint.
        if (next && (!nearest || distance(*next) < distance(*nearest)))
            nearest = next.Get();
    }
    return nearest ? *nearest : *this;
}

Vector3 AIWaypointSystem::GetRandomPosition() const
{
    float radius = 0;
    // A sphere is preferred to a box. Without either the radius stays 0 and the exact position is
    // returned.
    if (const auto* sphere = Object().GetComponent<SphereCollider>())
        radius = sphere->Radius();
    else if (const auto* box = Object().GetComponent<BoxCollider>())
        radius = std::min(box->Size().x, box->Size().z);
    if (radius == 0)
        return Object().Position();
    constexpr float usedShare = 0.8f;
    // Only the x scale counts, so areas should be scaled evenly. A radius of 5 at scale 2 gives
    // points up to 5 * 2 * 0.8 = 8 metres away.
    const Vector3 offset = Random::InsideUnitSphere() * (radius * Object().Scale().x);
    return Object().Position() + offset.Flat() * usedShare;
}

void AIWaypointSystem::OnTriggerEnter(Collider& other)
{
    if (isCarWaypoint)
        return DirectCar(other);
    auto* brain = other.Object().GetComponent<PlayerAI>();
    if (brain && brain->allowAIWaypoint && !Player::IsPlayer(other.Object()))
        brain->currentWaypoint = this;
}

bool AIWaypointSystem::IsOffTheWayTo(const SceneObject* goal) const
{
    const auto* waypoint = goal ? goal->GetComponent<AIWaypointSystem>() : nullptr;
    // A goal that leads here is not off the way: a car that missed its goal but reached the one
    // after it is still taken on. No goal at all counts the same.
    return waypoint && waypoint != this
        && std::ranges::none_of(waypoint->nextWaypoints, [this](const auto& next) { return next.Get() == this; });
}

void AIWaypointSystem::DirectCar(const Collider& part)
{
    auto* driver = part.IsTrigger() ? nullptr : part.Object().GetComponentInParents<CarAI>();
    // A car with a route obeys only the waypoints below that route in the scene.
    if (!driver || (driver->route && !Object().IsBelow(*driver->route)))
        return;
    // One who turns left brushes the waypoints of the oncoming lane.
    if (!driver->route && IsOffTheWayTo(driver->currentWaypoint.Get()))
        return;
    // Another part of the car has passed already, and it must not change its mind inside a junction.
    const auto isItsGoal = [&](const Ref<AIWaypointSystem>& next) {
        // currentWaypoint refers to the scene object, not to the component, hence the address of
        // its object.
        return next && driver->currentWaypoint == &next->Object();
    };
    if (std::ranges::any_of(nextWaypoints, isItsGoal))
        return;
    // The zero direction gives each follower the same chance. At a dead end the car keeps the goal
    // it has.
    if (AIWaypointSystem& next = GetNextAIWaypoint({}); &next != this)
        driver->SetWaypoint(&next);
}

void DescribeAIWaypointSystem(Engine::Types& types)
{
    types.Add<AIWaypointSystem>("AIWaypointSystem")
        .Base<Component>()
        .Field("nextWaypoints", &AIWaypointSystem::nextWaypoints)
        .Field("isCarWaypoint", &AIWaypointSystem::isCarWaypoint);
}
