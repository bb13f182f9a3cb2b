/*
 * Walks over the finished grounds with rays and waypoints to see that traffic, people and jobs
 * have room. The waypoints form a directed graph through nextWaypoints, which CountReachable
 * searches, while Obstacle tells what blocks the straight line between two points. The tests for
 * lanes and footpaths use both on the town, and the one for jobs sends rays out from the middle of
 * each place in town and quarry.
 */
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Game/Town/Grounds/Streets/Streets.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <set>

namespace {

std::vector<AIWaypointSystem*> WaypointsBelow(const Streets& streets, const char* child)
{
    return streets.Object().Find(child)->GetComponentsInChildren<AIWaypointSystem>();
}

// The start is not counted until some way leads back to it: A to B and back gives 2, but A to B
// alone gives 1. A count equal to the number of waypoints therefore means that all are reached and
// that the start lies on a loop. A waypoint is opened only when it is first inserted, so loops
// come to an end.
std::size_t CountReachable(const AIWaypointSystem* from)
{
    std::set<const AIWaypointSystem*> reached;
    for (std::vector open{from}; !open.empty();) {
        const AIWaypointSystem* here = open.back();
        open.pop_back();
        for (const Ref<AIWaypointSystem>& next : here->nextWaypoints) {
            if (reached.insert(next.Get()).second)
                open.push_back(next.Get());
        }
    }
    return reached.size();
}

// The path of what stands in the way at knee height; empty for nothing.
std::string Obstacle(Vector3 from, Vector3 to)
{
    // Both ends are lifted by the same 0.45, so the ray runs parallel to the line asked about and
    // exactly as long. Triggers are ignored because they stop nobody.
    const auto hit = Physics::Raycast(from + Vector3(0, 0.45f, 0), (to - from).Normalized(), Distance(from, to),
        LayerMask::Everything(), Triggers::Ignore);
    return hit ? hit->collider->Object().Path() : "";
}

} // namespace

TEST(Grounds, EveryLaneKeepsRightOnAFreeRoadAndLeadsEverywhere)
{
    GameWorld world;
    const Streets& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    const auto lanes = WaypointsBelow(streets, "Lanes");
    ASSERT_GT(lanes.size(), 50u);
    for (const AIWaypointSystem* waypoint : lanes) {
        SCOPED_TRACE(waypoint->Object().Path());
        const Vector3 here = waypoint->Object().Position();
        EXPECT_EQ(CountReachable(waypoint), lanes.size());
        for (const Ref<AIWaypointSystem>& next : waypoint->nextWaypoints) {
            const Vector3 there = next->Object().Position();
            // Up crossed with the direction of travel points to the right: for a lane along +z it
            // is +x.
            const Vector3 right = Cross(Vector3::Up(), (there - here).Normalized());
            const Vector3 between = (here + there) / 2;
            // There must be road one metre to the right, at the waypoint and halfway to the next,
            // and also three metres to the left, where the oncoming side lies when traffic keeps
            // right.
            EXPECT_TRUE(
                streets.IsRoad(here + right) && streets.IsRoad(between + right) && streets.IsRoad(between - right * 3));
            EXPECT_EQ(Obstacle(here + right, there + right), "");
        }
    }
    // A place off the road, so that an IsRoad that says yes to everything does not pass.
    EXPECT_FALSE(streets.IsRoad({0, 0, 57}));
}

TEST(Grounds, EveryFootpathIsFreeAndOnTheNavigationMesh)
{
    GameWorld world;
    const Streets& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    const auto footpaths = WaypointsBelow(streets, "Footpaths");
    ASSERT_GT(footpaths.size(), 100u);
    // Asked of the first waypoint only: it must reach all the others and also be led back to.
    EXPECT_EQ(CountReachable(footpaths.front()), footpaths.size());
    // The agents serve as probes. They get two frames to run before they are asked whether they
    // stand on the mesh.
    for (const AIWaypointSystem* waypoint : footpaths)
        waypoint->Object().AddComponent<NavigationAgent>();
    world.RunFrames(2);
    for (const AIWaypointSystem* waypoint : footpaths) {
        const Vector3 here = waypoint->Object().Position();
        SCOPED_TRACE(testing::Message() << here.x << ", " << here.z);
        EXPECT_TRUE(waypoint->Object().GetComponent<NavigationAgent>()->IsOnMesh());
        EXPECT_FALSE(streets.IsRoad(here));
        for (const Ref<AIWaypointSystem>& next : waypoint->nextWaypoints)
            EXPECT_EQ(Obstacle(here, next->Object().Position()), "");
    }
}

TEST(Grounds, ThePlacesOfJobsAreLevelAndFree)
{
    // The radius is that of the free circle a job needs around the place of this name.
    struct Site {
        const char* name;
        float radius;
    };
    const std::pair<const char*, std::vector<Site>> grounds[] = {
        {"Grounds/Town",
            {{"Skid Steer", 5}, {"Garage", 7}, {"Warehouse", 8}, {"Shed", 12}, {"Shredder", 7}, {"Lane", 4}, {"Ore", 9},
                {"Copse", 11}, {"First Plot", 7}, {"Second Plot", 7}}},
        {"Grounds/Quarry",
            {{"Crawler", 6}, {"Hut", 9}, {"Boulders", 9}, {"Heap", 10}, {"Shredder", 7}, {"Warehouse", 8},
                {"North Plot", 7}, {"Middle Plot", 7}, {"South Plot", 7}}}};
    for (const auto& [ground, sites] : grounds) {
        // Each ground gets a world of its own, so the two cannot stand in each other's way.
        GameWorld world;
        const SceneObject& places = *world.Spawn(ground).Find("Places");
        for (const auto& [name, radius] : sites) {
            const Vector3 middle = places.Find(name)->Position();
            // This makes 72 spokes. On the widest place, of radius 12, their ends are about one
            // metre apart.
            for (int degrees = 0; degrees < 360; degrees += 5) {
                const Vector3 edge =
                    middle + Quaternion::Euler(0, static_cast<float>(degrees), 0) * Vector3(0, 0, radius);
                // The ray starts one metre above the rim and goes two down, so it finds a floor up
                // to a metre too low or too high, and the height is then held to one centimetre
                // around 0.
                const auto floor = Physics::Raycast(edge + Vector3::Up(), -Vector3::Up(), 2);
                // It is an ASSERT so that one obstacle does not bring a message for each spoke it
                // covers.
                ASSERT_EQ(Obstacle(middle, edge), "") << ground << ": " << name;
                ASSERT_TRUE(floor && std::abs(floor->point.y) < 0.01f) << ground << ": " << name;
            }
        }
    }
}
