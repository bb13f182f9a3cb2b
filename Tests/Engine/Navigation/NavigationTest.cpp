/*
 * Builds small grounds out of boxes, lets agents walk over them and asks NavigationMesh for ways,
 * then compares places and distances with limits. Box colliders make the ground and its walls,
 * while a NavigationObstacle stands for something that comes and goes. There is no mesh until an
 * agent or a NavigationMesh component is in the world and a frame has run. Obstacles that were
 * added, moved or destroyed change the mesh only after a while, so the tests let the world run on,
 * mostly for a second, before they ask again.
 */
#include "Engine/Base/Background.h"
#include "Engine/Base/BuiltFiles.h"
#include "Engine/Names.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

// The position is the middle of the box: a ground 1 high at y -0.5 has its surface at 0, where the
// agents stand.
SceneObject& MakeBox(Vector3 position, Vector3 size)
{
    SceneObject& object = SceneObject::Create("Box");
    object.SetPosition(position);
    object.AddComponent<BoxCollider>().SetSize(size);
    return object;
}

// The position is where the agent stands, not its middle.
NavigationAgent& MakeAgent(Vector3 position)
{
    SceneObject& object = SceneObject::Create("Agent");
    object.SetPosition(position);
    return object.AddComponent<NavigationAgent>();
}

} // namespace

TEST(Navigation, FindsTheWay)
{
    struct Case {
        const char* name;
        std::function<void()> build;
        Vector3 destination;
        // Differs from the destination where no way leads there and the agent has to stop short.
        Vector3 end;
        float least; // Metres that the way is long, at least and at most.
        float most;
    };
    // All ways begin at z -8, so the straight one is 16 long. Round the wall's corners at (5,
    // -0.5) and (5, 0.5) it would be 9 + 1 + 9 = 19, and the agent keeps some distance from them.
    // The house begins at z 2, so the nearest place outside is half a metre before it.
    const Case cases[] = {
        {"straight on", [] {}, {0, 0, 8}, {0, 0, 8}, 16, 16.2f},
        {"round a wall", [] { MakeBox({0, 1, 0}, {10, 2, 1}); }, {0, 0, 8}, {0, 0, 8}, 19.2f, 22},
        {"up a ramp",
            [] {
                SceneObject& ramp = MakeBox({0, 0.5f, 0}, {4, 1, 8});
                ramp.SetEulerAngles({-20, 0, 0});
                // The top lies at 1.7 + 0.5 = 2.2, the height of the destination.
                MakeBox({0, 1.7f, 8.9f}, {4, 1, 11});
            },
            {0, 2.2f, 8}, {0, 2.2f, 8}, 16, 17.5f},
        {"up a stair",
            [] {
                // Each step is 0.1 higher than the last one. The tenth has its top at 0.9 + 0.1 =
                // 1, level with the platform behind it.
                for (int i = 0; i < 10; i++)
                    MakeBox({0, 0.1f * static_cast<float>(i), 0.4f * static_cast<float>(i)}, {4, 0.2f, 0.4f});
                MakeBox({0, 0.5f, 8}, {4, 1, 8.4f});
            },
            {0, 1, 8}, {0, 1, 8}, 16, 17.5f},
        {"as near as possible to the inside of a house", [] { MakeBox({0, 2, 5}, {6, 4, 6}); }, {0, 0, 4}, {0, 0, 1.5f},
            9, 10},
    };
    for (const auto& [name, build, destination, end, least, most] : cases) {
        SCOPED_TRACE(name);
        // A new world for each case, so that no box of the case before stands in the way.
        TestWorld world;
        MakeBox({0, -0.5f, 0}, {40, 1, 40});
        build();
        NavigationAgent& agent = MakeAgent({0, 0, -8});
        agent.SetDestination(destination);
        // Sums up the steps really taken, so detours and trembling count as well.
        float way = 0;
        for (int i = 0; i < 500; i++) {
            const Vector3 before = agent.Object().Position();
            world.RunFrames(1);
            way += Distance(agent.Object().Position(), before);
        }
        EXPECT_LT(Distance(agent.Object().Position(), end), 0.3f);
        EXPECT_LT(agent.Velocity().Length(), 0.05f);
        // The agent may stop up to 0.3 before its end, so the way may be shorter by as much.
        EXPECT_GT(way, least - 0.3f);
        EXPECT_LT(way, most);
    }
}

TEST(Navigation, TellsTheNextTurnOfAWay)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    MakeBox({2, 1, 0}, {10, 2, 1});
    const Vector3 goal{0, 0, 8};
    EXPECT_FALSE(NavigationMesh::NextTurn({0, 0, -8}, goal)) << "Nobody walks yet.";
    MakeAgent({15, 0, 15});
    world.RunFrames(1);
    // The wall reaches from x -3 to 7, so the left end is nearer. The turn lies about 0.4 outside
    // its corner at (-3, -0.5).
    EXPECT_LT(Distance(NavigationMesh::NextTurn({0, 0, -8}, goal).value(), {-3.4f, 0, -0.9f}), 0.5f);
    // From here nothing stands before the goal, and the next turn is the goal itself.
    EXPECT_EQ(NavigationMesh::NextTurn({-5, 0, 0}, goal), goal);
    // Starts 0.1 from the face of the wall, closer than an agent walks. The next turn is a near
    // place, a little aside and away from the wall, and not the wall's distant end.
    const Vector3 besideTheWall = NavigationMesh::NextTurn({0, 0, -0.6f}, goal).value();
    EXPECT_NEAR(besideTheWall.x, -0.5f, 0.1f) << "A pillar may stand there.";
    EXPECT_LT(besideTheWall.z, -0.8f);

    SceneObject& car = SceneObject::Create("Car");
    car.SetPosition({0, 0, 7.5f});
    // Covers z from 6.5 to 8.5 and with it the goal at 8. The way then leads straight up to it.
    car.AddComponent<NavigationObstacle>().size = {4.6f, 2, 2};
    world.Run(1s);
    EXPECT_EQ(NavigationMesh::NextTurn({0, 0, 2}, goal), goal) << "Not round it, to its far side.";

    SceneObject& pad = SceneObject::Create("Pad");
    pad.SetPosition(goal);
    pad.AddComponent<NavigationObstacle>().size = {1.6f, 1.5f, 1.6f};
    // Now the car fills z from 4.6 to 6.6, between the start and the pad that covers the goal. It
    // reaches 2.3 to either side, so the turn must lie more than 2 aside.
    car.SetPosition({0, 0, 5.6f});
    world.Run(1s);
    EXPECT_GT(std::abs(NavigationMesh::NextTurn({0, 0, 3.5f}, goal)->x), 2) << "Not through the machine to its pad.";
}

TEST(Navigation, TellsTheNearestPlaceWithinReach)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    MakeBox({0, 1, 0}, {10, 2, 1});
    MakeBox({10, 1, 10}, {6, 2, 6});
    const Vector3 from{0, 0, -8};
    EXPECT_FALSE(NavigationMesh::PlaceWithinReach(from, {})) << "Nobody walks yet.";
    MakeAgent({15, 0, 15});
    world.RunFrames(1);
    // Goals off the walkable ground are moved to the nearest place on it. The roof's box begins at
    // x 7, which gives 6.5 beside it; the ground ends at z -20, which gives -19.5.
    for (const auto& [name, goal, place] :
        {std::tuple{"behind a wall", Vector3(0, 0, 8), Vector3(0, 0, 8)}, {"on a roof", {8, 2, 10}, {6.5f, 0, 10}},
            {"high above", {-9, 8, 3}, {-9, 0, 3}}, {"far off the ground", {5, -2, -35}, {5, 0, -19.5f}}})
        EXPECT_LT(Distance(NavigationMesh::PlaceWithinReach(from, goal).value(), place), 0.5f) << name;
}

TEST(Navigation, TheWayBackBeginsOnTheFreeSideOfAWreck)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    // A niche, closed by the wreck.
    MakeBox({-3.5f, 1, 0}, {1, 2, 8});
    for (const float z : {-3.5f, 3.5f})
        MakeBox({-1.5f, 1, z}, {4, 2, 1});
    // This component brings the mesh into being without any agent.
    SceneObject::Create("Ground").AddComponent<NavigationMesh>();
    SceneObject& wreck = SceneObject::Create("Wreck");
    wreck.SetPosition({0.5f, 0, 0});
    wreck.AddComponent<NavigationObstacle>().size = {2.4f, 2, 8};
    world.Run(1s);
    const Vector3 lies{7, 0, 1};
    // The start lies under the wreck, which covers x from -0.7 to 1.7. The nearest free ground is
    // 0.7 away in the closed niche, from where no way leads out. The search has to take the open
    // side instead, though it is farther.
    EXPECT_LT(Distance(NavigationMesh::PlaceWithinReach({0, 0, 0}, lies).value(), lies), 0.5f);
}

TEST(Navigation, NobodyIsPushedThroughAFence)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    MakeBox({0, 0.5f, 0}, {10, 1, 0.2f});
    SceneObject& idler = MakeAgent({0, 0, -2}).Object();
    world.RunFrames(2);
    // Sixty pushes of 0.1 would carry the agent 6 metres, from z -2 to 4 and far past the thin
    // fence. It has to stay about half a metre before it.
    for (int i = 0; i < 60; i++) {
        idler.SetPosition(idler.Position() + Vector3(0, 0, 0.1f));
        world.RunFrames(1);
    }
    EXPECT_NEAR(idler.Position().z, -0.5f, 0.2f);
}

TEST(Navigation, LeadsRoundAMachineAlsoToAPadBesideOthers)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    SceneObject::Create("Ground").AddComponent<NavigationMesh>();
    const auto place = [](Vector3 position, Vector3 size) {
        SceneObject& object = SceneObject::Create("Obstacle");
        object.SetPosition(position);
        object.AddComponent<NavigationObstacle>().size = size;
    };
    // The machine fills z from 4.45 to 6.75 and 2.7 to either side. One pad overlaps it, and the
    // gaps between the pads are too narrow to walk through, so the goal's pad hangs together with
    // the machine. The way must still lead round and not straight through.
    place({0, 0, 5.6f}, {5.4f, 2, 2.3f});
    for (const Vector3 pad : {Vector3{0, 0, 8}, {1.9f, 0, 7.1f}, {1.9f, 0, 9.5f}})
        place(pad, {1.6f, 1.5f, 1.6f});
    world.Run(1s);
    EXPECT_GT(std::abs(NavigationMesh::NextTurn({0, 0, 2}, {0, 0, 8})->x), 2);
}

TEST(Navigation, LeadsAVehicleWhereThereIsRoom)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {80, 1, 80});
    // Two houses with an alley between them.
    for (const float x : {-11.0f, 11.0f})
        MakeBox({x, 1, 0}, {19, 2, 6});
    SceneObject::Create("Ground").AddComponent<NavigationMesh>();
    const Vector3 goal{0, 0, 20};
    SceneObject& truck = SceneObject::Create("Truck");
    truck.SetPosition({8, 0, -20});
    truck.AddComponent<NavigationObstacle>();
    // Lets the mesh take in what has changed, then asks for the place this far along the way. No
    // way at all gives the origin.
    const auto ahead = [&](float distance) {
        world.Run(1s);
        return NavigationMesh::PlaceAhead(truck, goal, distance).value_or(Vector3());
    };
    // This answer is dropped. The next one counts, when the truck's own obstacle has surely been
    // taken in.
    ahead(10);
    // The direction leads to the right, round the outer end of the house, and not to the alley,
    // which is nearer but too narrow.
    EXPECT_LT(Distance(ahead(10), truck.Position() + Vector3(0.74f, 0, 0.67f) * 10), 1) << "It bars its own way.";
    // The way is shorter than 100, so the answer is its end.
    EXPECT_EQ(ahead(100), goal);

    SceneObject& other = SceneObject::Create("Other Truck");
    other.SetPosition({27, 0, -2});
    auto& obstacle = other.AddComponent<NavigationObstacle>();
    // Covers x from 21 to 33, which leaves half a metre beside the house. The way has to change to
    // the left side.
    obstacle.size = {12, 2, 4};
    EXPECT_LT(ahead(10).x, truck.Position().x) << "Parked in the way.";
    // The obstacle stays where it is, but the ways of vehicles no longer heed it.
    obstacle.barsVehicles = false;
    other.SetPosition({27, 0, -3});
    EXPECT_GT(ahead(10).x, truck.Position().x) << "About to drive on.";
    // The goal lies in the alley, where no vehicle fits. There is still an answer, namely the
    // mouth of the alley.
    const auto toAlley = [&] { return NavigationMesh::PlaceAhead(truck, {0, 0, 0}, 20).value(); };
    EXPECT_LT(Distance(toAlley(), {1, 0, -3.5f}), 1) << "As a walker goes.";
    truck.SetPosition({4.5f, 0, -4.6f});
    truck.SetEulerAngles({0, 90, 0});
    world.Run(1s);
    EXPECT_LT(Distance(toAlley(), {1, 0, -3.5f}), 1) << "Not through the house, near as its corner is.";
}

TEST(Navigation, LeadsAVehicleRoundTheWallBeforeTheRoad)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {80, 1, 80});
    MakeBox({0, 1, 0}, {30, 2, 6});
    MakeBox({0, 1, -8}, {10, 2, 0.4f});
    SceneObject::Create("Ground").AddComponent<NavigationMesh>();
    SceneObject& truck = SceneObject::Create("Truck");
    truck.SetPosition({3, 0, -20});
    world.Run(1s);
    // Between the wall and the house there is no room, but close behind the wall there is.
    const Vector3 place = NavigationMesh::PlaceAhead(truck, {0, 0, -7}, 100).value();
    // The wall ends at x 5 and the truck stands at 3, so the right end is the nearer one to go
    // round.
    EXPECT_GT(place.x, 5);
    // From z -20 a distance of 5 reaches -15 at most, still before the wall.
    EXPECT_LT(NavigationMesh::PlaceAhead(truck, {0, 0, -7}, 5).value().z, -14) << "Only as far as he looks.";
    const Vector3 goal = truck.Position();
    // Now the truck stands between wall and house and must leave round the same end.
    truck.SetPosition({3, 0, -7});
    EXPECT_GT(NavigationMesh::PlaceAhead(truck, goal, 5).value().x, 5) << "And back.";
}

TEST(Navigation, TurnsAVehicleRoundWhereThereIsRoom)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {80, 1, 80});
    MakeBox({0, 1, -8}, {30, 2, 4}); // At the left of who comes from the east.
    SceneObject::Create("Ground").AddComponent<NavigationMesh>();
    SceneObject& truck = SceneObject::Create("Truck");
    world.Run(1s);
    struct Case {
        const char* name;
        float heading;
        Vector3 place;
        float side; // Of the vehicle, to which it is led: -1 or 1; 0: straight to the place.
    };
    // At -90 the truck faces west, so the wall in the south is at its left and local x points away
    // from it. At 90 it faces east and the sign turns. The last place lies aside as much as behind
    // and is returned unchanged.
    for (const auto& [name, heading, place, side] : {
             Case{"nearer over the shoulder at the wall", -90, {10, 0, -1}, 1},
             Case{"nearer over the free one", -90, {10, 0, 1}, 1},
             Case{"straight back", -90, {10, 0, 0}, 1},
             Case{"the wall at the right", 90, {-10, 0, -1}, -1},
             Case{"aside rather than behind", -90, {5, 0, -5}, 0},
         }) {
        SCOPED_TRACE(name);
        truck.SetEulerAngles({0, heading, 0});
        const Vector3 next = NavigationMesh::OverFreeShoulder(truck, place);
        if (side == 0)
            EXPECT_EQ(next, place);
        else
            EXPECT_GT(truck.ToLocal(next).x * side, 4);
    }
    truck.SetPosition({0, 0, 20});
    truck.SetEulerAngles({0, 0, 0});
    // Far from the wall, one place is a metre to the left and the other a metre to the right
    // behind the truck. Both lead over the left shoulder, so a small shift of the place does not
    // change the side.
    for (const Vector3 place : {Vector3(-1, 0, 10), {1, 0, 10}})
        EXPECT_LT(truck.ToLocal(NavigationMesh::OverFreeShoulder(truck, place)).x, -4) << "Room enough: as he began.";
}

TEST(Navigation, GoesRoundWhatIsParked)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    NavigationAgent& agent = MakeAgent({0, 0, -8});
    world.RunFrames(1);
    // A long truck across the way, from the near left to the far right.
    SceneObject& truck = SceneObject::Create("Truck");
    truck.SetPosition({0, 0, 0});
    truck.SetEulerAngles({0, 60, 0});
    truck.AddComponent<NavigationObstacle>().size = {2, 2, 12};
    world.Run(1s);
    // Walks along z to the destination and returns the x that was farthest from the straight line,
    // with its sign. On the way it checks that the agent never stands in the truck.
    const auto farthestSide = [&](float destination) {
        float side = 0;
        agent.SetDestination({0, 0, destination});
        for (int i = 0; i < 400; i++) {
            world.RunFrames(1);
            const Vector3 place = agent.Object().Position();
            side = std::abs(place.x) > std::abs(side) ? place.x : side;
            // In the truck's own space its turned shape is a plain box, 1 to either side and 6 to
            // the front and back. The check allows 0.05 for touching it.
            const Vector3 onTruck = truck.ToLocal(place);
            EXPECT_FALSE(std::abs(onTruck.x) < 0.95f && std::abs(onTruck.z) < 5.95f);
        }
        EXPECT_NEAR(agent.Object().Position().z, destination, 0.3f);
        return side;
    };
    // The truck's ends lie 5.2 aside (6 times the sine of 60 degrees), so going round one of them
    // leads far off the line.
    EXPECT_GT(std::abs(farthestSide(8)), 4);
    // Out of the way, it leaves free ground behind, and the way back must be straight again.
    truck.SetPosition({0, 0, 100});
    world.Run(1s);
    EXPECT_LT(std::abs(farthestSide(-8)), 0.5f);
}

TEST(Navigation, GoesOnWhenWhatIsParkedLeaves)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    NavigationAgent& agent = MakeAgent({0, 0, -8});
    NavigationAgent& covered = MakeAgent({0, 0, 4});
    std::vector<SceneObject*> trucks;
    // Eighty obstacles on one spot: the ground there is free again only when the last of them is
    // gone.
    for (int i = 0; i < 80; i++) {
        trucks.push_back(&SceneObject::Create("Truck"));
        trucks.back()->SetPosition({0, 0, 4});
        trucks.back()->AddComponent<NavigationObstacle>().size = {6, 2, 6};
    }
    world.Run(1s);
    agent.SetDestination({0, 0, 4});
    covered.SetDestination({8, 0, 4});
    world.Run(6s);
    // The goal is the middle of the trucks, which reach 3 metres from it. The agent stops as near
    // as it gets, 0.35 outside their edge.
    EXPECT_NEAR(Distance(agent.Object().Position(), {0, 0, 4}), 3.35f, 0.3f);
    for (SceneObject* truck : trucks)
        DestroyNow(truck);
    // Neither agent gets its destination again. Both still have it and go on by themselves, also
    // the one that stood under the trucks.
    world.Run(6s);
    EXPECT_LT(Distance(agent.Object().Position(), {0, 0, 4}), 0.3f);
    EXPECT_LT(Distance(covered.Object().Position(), {8, 0, 4}), 0.3f);
}

TEST(Navigation, ATownFullOfCarsMayParkAndLeaveAtOnce)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {176, 1, 176});
    MakeAgent({0, 0, 0});
    std::vector<SceneObject*> trucks;
    for (int i = 0; i < 100; i++) {
        trucks.push_back(&SceneObject::Create("Truck"));
        // Ten by ten trucks, 16 metres apart from -72 to 72. Each covers 12, which leaves lanes of
        // 4 between them.
        trucks.back()->SetPosition({static_cast<float>(i % 10 * 16 - 72), 0, static_cast<float>(i / 10 * 16 - 72)});
        trucks.back()->AddComponent<NavigationObstacle>().size = {12, 2, 12};
    }
    world.Run(3s);
    std::vector<NavigationAgent*> covered;
    // Made after the trucks were taken in, so each agent begins on ground that is barred already.
    for (const SceneObject* truck : trucks)
        covered.push_back(&MakeAgent(truck->Position()));
    const auto countOnMesh = [&] {
        return std::count_if(covered.begin(), covered.end(), [](const auto* agent) { return agent->IsOnMesh(); });
    };
    world.RunFrames(1);
    EXPECT_EQ(countOnMesh(), 4); // Those at the corners of the town find free ground beside them.
    for (SceneObject* truck : trucks)
        DestroyNow(truck);
    world.Run(3s);
    // Nobody moved the agents: they find the mesh by themselves as soon as it is back beneath
    // them.
    EXPECT_EQ(countOnMesh(), 100);
}

TEST(Navigation, ObeysItsOwner)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {60, 1, 60});
    NavigationAgent& agent = MakeAgent({0, 0, -8});
    agent.speed = 2;
    agent.SetDestination({0, 0, 20});
    world.Run(2s);
    EXPECT_NEAR(agent.Velocity().z, 2, 0.05f);
    const float z = agent.Object().Position().z;
    // Two seconds at speed 2 would lead from -8 to -4; gaining speed costs about 0.2 of it.
    EXPECT_NEAR(z, -4.2f, 0.2f);
    // Stops the agent but keeps its destination, so it goes on below without a new one.
    agent.SetStopped(true);
    world.Run(1s);
    EXPECT_LT(agent.Velocity().Length(), 0.01f);
    EXPECT_LT(agent.Object().Position().z, z + 0.5f);
    agent.SetStopped(false);
    agent.speed = 6;
    world.Run(1s);
    EXPECT_NEAR(agent.Velocity().z, 6, 0.05f);
    // Puts the agent elsewhere at once. The destination survives this too, as the arrival at z 20
    // shows.
    agent.Warp({10, 0, 0});
    world.RunFrames(1);
    EXPECT_LT(Distance(agent.Object().Position(), {10, 0, 0}), 0.1f);
    agent.Object().SetPosition(agent.Object().Position() + Vector3(0.3f, 0, 0)); // A push.
    // The agent takes over a place set from outside and does not jump back to its own.
    world.RunFrames(1);
    EXPECT_NEAR(agent.Object().Position().x, 10.3f, 0.1f);
    world.Run(6s);
    EXPECT_LT(Distance(agent.Object().Position(), {0, 0, 20}), 0.3f);
    // The ground ends at x 30. Off the mesh the agent stays exactly where it was put.
    agent.Warp({200, 0, 0});
    world.RunFrames(2);
    EXPECT_FALSE(agent.IsOnMesh());
    EXPECT_EQ(agent.Object().Position(), Vector3(200, 0, 0));
}

TEST(Navigation, ABodyWithAControllerHasTheAgentsVelocity)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    NavigationAgent& agent = MakeAgent({0, 0, -8});
    agent.Object().AddComponent<CharacterController>().SetCenter({0, 1, 0});
    auto& body = agent.Object().AddComponent<RigidBody>();
    agent.SetDestination({0, 0, 8});
    world.Run(1s);
    // The agent does the moving, yet the body must report the same speed.
    EXPECT_NEAR(body.Velocity().z, agent.speed, 0.05f);
}

TEST(Navigation, AgentsPassEachOther)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    NavigationAgent& one = MakeAgent({0, 0, -6});
    NavigationAgent& other = MakeAgent({0, 0, 6});
    one.SetDestination({0, 0, 6});
    other.SetDestination({0, 0, -6});
    // More than the 12 metres between the two at the start, so the first frame replaces it.
    float nearest = 100;
    for (int i = 0; i < 400; i++) {
        world.RunFrames(1);
        nearest = std::min(nearest, Distance(one.Object().Position(), other.Object().Position()));
    }
    // Both walk on the same line towards each other, so without stepping aside they would meet at
    // a distance of nearly 0.
    EXPECT_GT(nearest, 0.5f);
    EXPECT_LT(Distance(one.Object().Position(), {0, 0, 6}), 0.4f);
    EXPECT_LT(Distance(other.Object().Position(), {0, 0, -6}), 0.4f);
}

TEST(Navigation, OwnsThePoseOfABodyWhileItIsOn)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {40, 1, 40});
    MakeBox({10, 3, 10}, {4, 1, 4});
    NavigationAgent& agent = MakeAgent({10, 3.5f, 10});
    agent.Object().AddComponent<CapsuleCollider>().SetCenter({0, 1, 0});
    auto& body = agent.Object().AddComponent<RigidBody>();
    world.Run(1s);
    // Exactly equal, as gravity must not move the body at all while the agent holds it on the box,
    // whose top lies at 3.5.
    EXPECT_EQ(agent.Object().Position(), Vector3(10, 3.5f, 10));
    agent.SetEnabled(false);
    body.SetPosition({0, 5, 0});
    // With the agent off the body falls freely: half a second of earth's gravity makes about 1.2
    // metres, from 5 to below 4.
    world.Run(500ms);
    EXPECT_LT(agent.Object().Position().y, 4);
}

// The first run builds the ground, the second finds it, and the third finds it broken.
TEST(Navigation, TheGroundIsTheSameWhenItWasKept)
{
    // Outlives the three worlds below, so that a run finds the files of the one before.
    const TestFolders folders;
    std::vector<std::vector<Vector3>> ways;
    for (int run = 0; run < 3; run++) {
        TestWorld world;
        BuiltFiles::SetFolder(folders.cache);
        // Stacked shapes in another order each time.
        for (int i = 0; i < 3; i++)
            MakeBox({0, -0.5f, static_cast<float>((i + run) % 3 * 20 - 20)}, {40, 1, 20});
        // The wall and the truck make the way bend twice, so a different mesh would show in the
        // agent's path.
        MakeBox({0, 1, -4}, {10, 2, 1});
        NavigationAgent& agent = MakeAgent({0, 0, -8});
        SceneObject& truck = SceneObject::Create("Truck");
        truck.SetPosition({0, 0, 4});
        truck.AddComponent<NavigationObstacle>().size = {12, 2, 2};
        agent.SetDestination({0, 0, 8});
        auto& way = ways.emplace_back();
        for (int i = 0; i < 400; i++) {
            world.RunFrames(1);
            way.push_back(agent.Object().Position());
        }
        EXPECT_LT(Distance(way.back(), {0, 0, 8}), 0.3f);
        // Compares all 400 places for exact equality, without a tolerance.
        EXPECT_EQ(way, ways.front()) << run;
        // Work in the background has to end before the files are counted and cut.
        Background::Wait();
        const std::vector<std::filesystem::path> files(std::filesystem::directory_iterator(folders.cache), {});
        // Still two after the second and third run: the files were found again or replaced, and
        // none were added.
        ASSERT_EQ(files.size(), 2u);
        for (const auto& file : files) {
            // Cut after the second run has used them, so that the third finds damaged files and
            // has to come to the same way.
            if (run == 1)
                std::filesystem::resize_file(file, 1000);
        }
        // The folder is set for the whole program and would otherwise stay in use after this world
        // is gone.
        BuiltFiles::SetFolder({});
    }
}
