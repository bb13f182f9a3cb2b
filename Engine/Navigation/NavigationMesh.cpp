/*
 * Passes questions about ways on to the navigation room of the current world, which holds the
 * built grounds. The component itself has only the measures. Enabling and disabling change the
 * room's list and ask for a new build, which takes the measures of the last on the list, or the
 * usual ones when it is empty.
 */
#include "Engine/Navigation/NavigationMesh.h"

#include "Engine/Navigation/NavigationRoom.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Engine {

void NavigationMesh::Rebuild()
{
    // A build replaces the crowd too: agents lose their numbers and enter again in the same step.
    World::Current().Room<NavigationRoom>().Rebuild();
}

std::optional<Vector3> NavigationMesh::NextTurn(Vector3 from, Vector3 goal)
{
    return World::Current().Room<NavigationRoom>().NextTurn(from, goal);
}

bool NavigationMesh::IsCutOff(Vector3 from, Vector3 goal)
{
    // Also true when either place is too far from the mesh to find ground.
    return World::Current().Room<NavigationRoom>().IsCutOff(from, goal);
}

std::optional<Vector3> NavigationMesh::PlaceAhead(const SceneObject& vehicle, Vector3 goal, float distance)
{
    // More than a question: the room remembers this vehicle, so that its own obstacle no longer
    // bars the ground for vehicles.
    return World::Current().Room<NavigationRoom>().PlaceAhead(vehicle, goal, distance);
}

std::optional<Vector3> NavigationMesh::PlaceWithinReach(Vector3 from, Vector3 goal)
{
    return World::Current().Room<NavigationRoom>().PlaceWithinReach(from, goal);
}

Vector3 NavigationMesh::OverFreeShoulder(const SceneObject& vehicle, Vector3 place)
{
    // The room keeps to the side once chosen while the vehicle stays within 5 metres and 60
    // degrees of where it chose.
    return World::Current().Room<NavigationRoom>().OverFreeShoulder(vehicle, place);
}

void NavigationMesh::OnEnabled()
{
    World::Current().Room<NavigationRoom>().meshes.push_back(this);
    Rebuild();
}

void NavigationMesh::OnDisabled()
{
    // Off the list first, or the build would still take its measures.
    std::erase(World::Current().Room<NavigationRoom>().meshes, this);
    Rebuild();
}

void DescribeNavigationMesh(Types& types)
{
    types.Add<NavigationMesh>("NavigationMesh")
        .Base<Component>()
        .Field("agentRadius", &NavigationMesh::agentRadius)
        .Field("agentHeight", &NavigationMesh::agentHeight)
        .Field("stepHeight", &NavigationMesh::stepHeight)
        .Field("slopeLimit", &NavigationMesh::slopeLimit)
        .Field("cellSize", &NavigationMesh::cellSize)
        .Field("vehicleRoom", &NavigationMesh::vehicleRoom)
        .Field("layers", &NavigationMesh::layers)
        .Field("size", &NavigationMesh::size);
}

} // namespace Engine
