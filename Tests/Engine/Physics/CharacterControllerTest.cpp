/*
 * Moves a character controller over floors, stairs, ramps, walls, crates and cars and compares
 * where it ends with numbers worked out from the shapes. MakeWalker joins a controller with a
 * Walker, which moves it in each update and records its positions and the names of what it walks
 * against. MakeRamp and MakeStair build the ground before it. Later tests go without a Walker:
 * they move the controller directly, let a navigation agent lead the body, or drive a car into a
 * standing person.
 */
#include "Things.h"

#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/Contact.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

// Walks forward at 5 m/s, or whatever a test says, and falls at 15 m/s.
struct Walker : Component {
    // Set by MakeWalker, and needed before the first update.
    CharacterController* controller = nullptr;
    Vector3 speed{0, 0, 5};
    std::vector<Vector3> path;
    std::vector<std::string> hits;

    void OnUpdate() override
    {
        // The steady fall keeps the walker on the ground and brings it down stairs; at 30 frames
        // per second it is half a metre a frame.
        controller->Move((speed + Vector3(0, -15, 0)) * Clock::FrameTime());
        path.push_back(Object().Position());
    }
    void OnControllerHit(const ControllerHit& hit) override
    {
        // Hits that come from moving clearly downwards are the floor underfoot. They are left out,
        // so that hits holds only what was walked against.
        if (hit.moveDirection.y > -0.3f)
            hits.push_back(hit.other->Object().Name());
        // Things without a body cannot be pushed. The impulse is flat, so a crate is not pressed
        // into the ground or lifted.
        if (hit.otherBody && hit.moveDirection.y > -0.3f)
            hit.otherBody->AddImpulse(hit.moveDirection.Flat() * 1.1f);
    }
};

Walker& MakeWalker(Vector3 position)
{
    SceneObject& object = SceneObject::Create("Walker");
    object.SetPosition(position);
    auto& controller = object.AddComponent<CharacterController>();
    // Half the height, so that the object's position is at the walker's feet and y is 0 on the
    // ground.
    controller.SetCenter({0, 0.9f, 0});
    controller.SetHeight(1.8f);
    controller.SetRadius(0.28f);
    auto& walker = object.AddComponent<Walker>();
    walker.controller = &controller;
    return walker;
}

void MakeRamp(float degrees, float z)
{
    SceneObject& ramp = MakeBox("Ramp", {}, {4, 1, 20});
    ramp.SetEulerAngles({-degrees, 0, 0});
    // Its upper edge begins on the ground at z.
    ramp.SetPosition(Vector3(0, 0, z) + ramp.Forward() * 10 - ramp.Up() * 0.5f);
}

void MakeStair(float step, float tread, float z)
{
    // Each step is a box that reaches from the ground to its own height, so there are no gaps
    // below. Step i begins at z + tread * i, and the landing follows at the height of the tenth.
    for (int i = 0; i < 10; i++) {
        const float height = step * static_cast<float>(i + 1);
        MakeBox("Stair", {0, height / 2, z + tread * (static_cast<float>(i) + 0.5f)}, {4, height, tread});
    }
    MakeBox("Landing", {0, step * 10 - 0.5f, z + tread * 10 + 10}, {4, 1, 20});
}

} // namespace

TEST(CharacterController, WalksTheSameWayAtAnyFrameRate)
{
    struct Case {
        const char* name;
        std::function<void()> build;
        Vector3 speed;
        Vector3 end; // After two seconds.
    };
    const auto none = [] { };
    const auto wall = [] { MakeBox("Wall", {0, 1, 4}, {20, 2, 1}); };
    // The walker stops its radius of 0.28 before a face: 3.5 - 0.28 = 3.22 at the wall and 2 -
    // 0.28 = 1.72 at the steps. On the ramp of 30 degrees the slope is 8 * tan 30 = 4.619 high at
    // z = 10, and the round foot rests 0.28 * (1 / cos 30 - 1) = 0.043 higher, which gives 4.662.
    // Before the steep ramp it touches at 2 - 0.28 * tan 25 = 1.87.
    const Case cases[] = {
        {"flat", none, {0, 0, 5}, {0, 0, 10}},
        {"up a stair", [] { MakeStair(0.2f, 0.3f, 2); }, {0, 0, 5}, {0, 2, 10}},
        {"up the highest steps", [] { MakeStair(0.3f, 0.3f, 2); }, {0, 0, 5}, {0, 3, 10}},
        {"before steps that are too high", [] { MakeStair(0.35f, 0.3f, 2); }, {0, 0, 5}, {0, 0, 1.72f}},
        {"up a ramp", [] { MakeRamp(30, 2); }, {0, 0, 5}, {0, 4.662f, 10}},
        {"before a ramp that is too steep", [] { MakeRamp(50, 2); }, {0, 0, 5}, {0, 0, 1.87f}},
        {"before a wall", wall, {0, 0, 5}, {0, 0, 3.22f}},
        {"along a wall", wall, {3, 0, 3}, {6, 0, 3.22f}},
        {"off a roof",
            [] {
                MakeBox("Roof", {0, -1, 0}, {4, 2, 4});
                // The ground would catch the walker at the height of the roof, whose top is at 0;
                // the street's top is at -4.
                DestroyNow(Scenes::FindObject("Ground"));
                MakeBox("Street", {0, -4.5f, 0}, {100, 1, 100});
            },
            {0, 0, 5}, {0, -4, 10}},
    };
    for (const auto& [name, build, speed, end] : cases) {
        SCOPED_TRACE(name);
        std::vector<std::vector<Vector3>> paths;
        for (const int framesPerSecond : {30, 144}) {
            TestWorld world;
            world.SetFrameSeconds(1.0 / framesPerSecond);
            MakeGround();
            build();
            Walker& walker = MakeWalker({});
            walker.speed = speed;
            world.Run(2s);
            EXPECT_LT(Distance(walker.Object().Position(), end), 0.01f) << framesPerSecond;
            EXPECT_TRUE(walker.controller->IsGrounded());
            paths.push_back(std::move(walker.path));
        }
        // Both have a frame every sixth of a second.
        for (std::size_t i = 1; i <= 12; i++)
            EXPECT_LT(Distance(paths[0][i * 5 - 1], paths[1][i * 24 - 1]), 0.03f) << "after " << i << "/6 s";
    }
}

TEST(CharacterController, IsHeldByAWallToWhichItWasLedInALongFrame)
{
    TestWorld world;
    MakeGround();
    MakeBox("Slanted wall", {0, 1, 3}, {10, 2, 1}).SetEulerAngles({0, -45, 0});
    MakeBox("Steep slope", {-0.1f, 2, -10}, {4, 1, 4}).SetEulerAngles({0, 0, -60});
    MakeBox("Thin wall", {0.7f, 2, 0}, {0.1f, 8, 40});
    // Both moves are a single long step. The slanted wall turns the first one aside and the steep
    // slope the second, each towards the thin wall, which has to stop the walker within the same
    // call.
    for (const auto& [start, way] :
        {std::pair<Vector3, Vector3>{{0, 0, 1.5f}, {0, -0.1f, 1.5f}}, {{0, 3.3f, -10}, {0, -1.5f, 0}}}) {
        Walker& walker = MakeWalker(start);
        walker.controller->Move(way);
        // The face of the thin wall is at 0.7 - 0.05 = 0.65, less the radius of 0.28.
        EXPECT_NEAR(walker.Object().Position().x, 0.37f, 0.01f);
    }
}

TEST(CharacterController, IsNotHeldByAnEdgeThatItGrazes)
{
    TestWorld world;
    MakeGround();
    constexpr float edge = 80.5f; // Only far from the middle do the roundings add up.
    // The corner that is grazed is at x = edge, z = 0.
    MakeBox("House", {edge + 3.5f, 1.65f, 2.5f}, {7, 3.3f, 5});
    Walker& walker = MakeWalker({});
    // The starts lie 0.25 to 0.27 m from the corner, just within the radius of 0.28. Ten moves
    // lead 0.96 m along x and slightly away from the house, so a walker that gets past edge + 0.3
    // was not caught.
    for (float x = edge - 0.09f; x < edge - 0.07f; x += 0.002f) {
        for (float z = -0.25f; z < -0.24f; z += 0.002f) {
            walker.Object().SetPosition({x, 0, z});
            for (int i = 0; i < 10; i++)
                walker.controller->Move({0.09615f, -0.02f, -0.02746f});
            EXPECT_GT(walker.Object().Position().x, edge + 0.3f) << x << ", " << z;
        }
    }
}

TEST(CharacterController, IsSmoothOnStairsBothWays)
{
    TestWorld world;
    MakeGround();
    MakeStair(0.17f, 0.3f, 2);
    Walker& walker = MakeWalker({});
    const auto highestJump = [&] {
        float highest = 0;
        for (std::size_t i = 1; i < walker.path.size(); i++)
            highest = std::max(highest, std::abs(walker.path[i].y - walker.path[i - 1].y));
        // Cleared so that the next call judges only the way down.
        walker.path.clear();
        return highest;
    };
    walker.speed = {0, 0, 2};
    world.Run(3s);
    EXPECT_NEAR(walker.Object().Position().y, 1.7f, 0.001f);
    // Less than a step of 0.17, so the walker may not be lifted a whole step in one frame.
    EXPECT_LT(highestJump(), 0.1f);
    walker.speed = {0, 0, -2};
    world.Run(3s);
    EXPECT_NEAR(walker.Object().Position().y, 0, 0.001f);
    EXPECT_LT(highestJump(), 0.1f);
}

TEST(CharacterController, PushesCratesByItsReports)
{
    TestWorld world;
    MakeGround();
    RigidBody& crate = MakeCrate({0, 0.5f, 2});
    Walker& walker = MakeWalker({});
    walker.speed = {0, 0, 2};
    world.Run(3s);
    EXPECT_GT(crate.Object().Position().z, 4);
    // The crate's near side began at 1.5, so the walker can be here only if the crate gave way.
    EXPECT_GT(walker.Object().Position().z, 3);
    EXPECT_NEAR(walker.Object().Position().y, 0, 0.001f);
    ASSERT_FALSE(walker.hits.empty());
    EXPECT_EQ(walker.hits[0], "Crate");
}

TEST(CharacterController, OwnsThePoseWhileItIsOn)
{
    TestWorld world;
    SceneObject& object = SceneObject::Create("Person");
    object.SetPosition({0, 10, 0});
    object.AddComponent<CapsuleCollider>();
    auto& body = object.AddComponent<RigidBody>();
    auto& controller = object.AddComponent<CharacterController>();
    world.Run(500ms);
    EXPECT_EQ(object.Position(), Vector3(0, 10, 0));
    controller.SetEnabled(false);
    // The body is moved while the controller is off. Once on again, the controller has to start
    // from there, so its move of 1 ends at x = 4.
    body.SetPosition({3, 10, 0});
    controller.SetEnabled(true);
    controller.Move({1, 0, 0});
    EXPECT_LT(Distance(object.Position(), {4, 10, 0}), 0.001f);
    controller.SetEnabled(false);
    world.Run(500ms);
    EXPECT_LT(object.Position().y, 9);
    body.SetKinematic(true);
    const Vector3 position = object.Position();
    world.Run(500ms);
    EXPECT_EQ(object.Position(), position);
}

TEST(CharacterController, DoesNotStopACar)
{
    TestWorld world;
    MakeGround();
    RigidBody& car = MakeCrate({0, 0.76f, -5}, {1.8f, 1.4f, 4.5f}, "Car");
    car.SetMass(1500);
    car.SetVelocity({0, 0, 15});
    // A twin that hits nobody, 20 m aside. Comparing with it leaves out what the ground alone
    // costs the car, so the difference of about 1 m/s is due to the person.
    RigidBody& same = MakeCrate({20, 0.76f, -5}, {1.8f, 1.4f, 4.5f}, "Car");
    same.SetMass(1500);
    same.SetVelocity({0, 0, 15});
    SceneObject& person = MakeWalker({}).Object();
    person.GetComponent<Walker>()->speed = {};
    world.Run(400ms);
    EXPECT_NEAR(car.Velocity().z, same.Velocity().z - 1, 0.6f);
    EXPECT_GT(person.Position().z, 1);
}
TEST(CharacterController, GivesWayAndPushesByItsMass)
{
    // A person who is walked against crates by something other than a controller that would stop before them.
    TestWorld world;
    MakeGround();
    SceneObject& person = SceneObject::Create("Person");
    person.SetPosition({0, 0, -3});
    person.AddComponent<CapsuleCollider>().SetCenter({0, 1, 0});
    person.AddComponent<RigidBody>().SetMass(80);
    person.AddComponent<NavigationAgent>().SetDestination({0, 0, 10});
    RigidBody& crate = MakeCrate({0, 0.5f, 0});
    crate.SetMass(10);
    world.Run(2s);
    EXPECT_GT(crate.Object().Position().z, 2);
    EXPECT_GT(person.Position().z, 1);
    EXPECT_GT(crate.Object().Position().z - person.Position().z, 0.9f);

    RigidBody& car = MakeCrate(person.Position() + Vector3(0, 1, 4), {3, 2, 3});
    car.SetMass(1500);
    const float before = car.Object().Position().z;
    world.Run(3s);
    EXPECT_LT(car.Object().Position().z, before + 0.3f);
    // The car's near side is 1.5 m before its middle, so at 1.8 m the person is still outside it.
    EXPECT_LT(person.Position().z, before - 1.8f);
}

TEST(CharacterController, SlipsOffTheBumperToTheNearerSide)
{
    for (const float speed : {2.0f, 15.0f}) {
        for (const float side : {-0.2f, 0.2f}) {
            TestWorld world;
            MakeGround();
            SceneObject& person = SceneObject::Create("Person");
            person.SetPosition({side, 1, 4});
            person.AddComponent<CharacterController>();
            RigidBody& car = MakeCrate({0, 0.9f, 0}, {1.8f, 1, 4});
            // Kinematic, so the person cannot slow it down or turn it.
            car.SetKinematic(true);
            while (car.Position().z < 20) {
                car.SetPosition(car.Position() + Vector3(0, 0, speed * 0.02f));
                world.RunFrames(1);
            }
            // The car drives on to 20, so a person who was carried along on the bumper would be
            // beyond 10.
            EXPECT_LT(person.Position().z, 10) << speed;
            // Dividing by side checks the direction as well: the person must be more than 5 * 0.2
            // = 1 m out on the side where it began, clear of the car's half width of 0.9.
            EXPECT_GT(person.Position().x / side, 5) << speed;
        }
    }
}
