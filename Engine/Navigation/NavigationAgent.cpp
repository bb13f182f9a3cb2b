/*
 * Ties an agent to the navigation room, which does the walking. While enabled, the agent is on the
 * room's list; the room reads its destination and measures in each step and writes back the
 * velocity.
 */
#include "Engine/Navigation/NavigationAgent.h"

#include "Engine/Navigation/NavigationRoom.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Types/Types.h"

namespace Engine {

void NavigationAgent::Warp(Vector3 position)
{
    // The room needs no word of the jump: its next step finds the object more than half a metre
    // from where it left it, and enters the agent anew.
    Object().SetPosition(position);
    SetVelocity({});
}

void NavigationAgent::SetVelocity(Vector3 value)
{
    velocity = value;
    // Otherwise only the field changes, and enabling clears that again.
    if (IsActiveAndEnabled())
        World::Current().Room<NavigationRoom>().SetVelocity(*this, value);
}

void NavigationAgent::OnEnabled()
{
    velocity = {};
    World::Current().Room<NavigationRoom>().agents.push_back(this);
    // IsMovingObject depends on being enabled, so physics has to hear of it here and in
    // OnDisabled.
    World::Current().Room<PhysicsRoom>().MoverChanged(Object());
}

void NavigationAgent::OnDisabled()
{
    NavigationRoom& room = World::Current().Room<NavigationRoom>();
    room.Leave(*this);
    std::erase(room.agents, this);
    World::Current().Room<PhysicsRoom>().MoverChanged(Object());
}

void DescribeNavigationAgent(Types& types)
{
    types.Add<NavigationAgent>("NavigationAgent")
        .Base<Component>()
        .Field("destination", &NavigationAgent::destination)
        .Field("speed", &NavigationAgent::speed)
        .Field("angularSpeed", &NavigationAgent::angularSpeed)
        .Field("acceleration", &NavigationAgent::acceleration)
        .Field("radius", &NavigationAgent::radius)
        .Field("height", &NavigationAgent::height)
        .Field("stoppingDistance", &NavigationAgent::stoppingDistance)
        .Field("movesObject", &NavigationAgent::movesObject)
        .Field("turnsObject", &NavigationAgent::turnsObject);
}

} // namespace Engine
