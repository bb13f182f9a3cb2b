/*
 * Keeps a box on the navigation room's list while enabled. The room compares the object with the
 * pose stored here and cuts the box out of the grounds once it rests.
 */
#include "Engine/Navigation/NavigationObstacle.h"

#include "Engine/Navigation/NavigationRoom.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Engine {

void NavigationObstacle::OnEnabled()
{
    position = Object().Position();
    rotation = Object().Rotation();
    // The wait starts afresh, even for something that has long stood there.
    stillSince = Clock::Time();
    World::Current().Room<NavigationRoom>().obstacles.push_back(this);
}

void NavigationObstacle::OnDisabled()
{
    NavigationRoom& room = World::Current().Room<NavigationRoom>();
    // The numbers of the cuts are kept in this obstacle, so they go back before it leaves the
    // list.
    room.GiveBack(*this);
    std::erase(room.obstacles, this);
}

void DescribeNavigationObstacle(Types& types)
{
    types.Add<NavigationObstacle>("NavigationObstacle")
        .Base<Component>()
        .Field("center", &NavigationObstacle::center)
        .Field("size", &NavigationObstacle::size)
        .Field("barsVehicles", &NavigationObstacle::barsVehicles);
}

} // namespace Engine
