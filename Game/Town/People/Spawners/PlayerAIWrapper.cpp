/*
 * Puts a bot on a path: the PlayerAI on the same object is told where to head, then the object and
 * its navigation agent are moved to the given waypoint.
 */
#include "Game/Town/People/Spawners/PlayerAIWrapper.h"

#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"

void PlayerAIWrapper::MoveToAIWaypoint(AIWaypointSystem* waypoint)
{
    auto* brain = Object().GetComponent<PlayerAI>();
    if (!brain || !waypoint)
        return;
    // He is about to stand on this waypoint, so his target is the one that follows it.
    brain->targetedWaypoint = waypoint->GetNextAIWaypoint({});
    brain->SetNextWaypoint(*waypoint, "Running");
    Teleport(waypoint->Object().Position());
}

// Body and capsule follow their object by themselves.
void PlayerAIWrapper::Teleport(Vector3 position)
{
    Object().SetPosition(position);
    // The agent is warped as well, so that it goes on from the new place and not from the old one.
    if (auto* agent = Object().GetComponentInChildren<NavigationAgent>())
        agent->Warp(position);
}

void DescribePlayerAIWrapper(Engine::Types& types)
{
    types.Add<PlayerAIWrapper>("PlayerAIWrapper")
        .Base<Component>()
        .Operation("MoveToAIWaypoint", &PlayerAIWrapper::MoveToAIWaypoint);
}
