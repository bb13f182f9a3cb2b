/*
 * Checks the helper functions for the object tree, curves, forces, screen corners, JSON lists and
 * vectors. The tests do not depend on each other: those that need objects build them in a world of
 * their own, and the others work on plain values. Many expected values follow from a short sum.
 */
#include "Game/Town/Shell/Extensions/Extensions.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"
#include "Game/Town/Shell/Extensions/JSON.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace ComponentExtensions;
using namespace Extensions;
using Engine::SphereCollider;

TEST(Extensions, WalkATree)
{
    GameWorld world;
    SceneObject& town = SceneObject::Create("Town");
    SceneObject& house = SceneObject::Create("House", &town);
    SceneObject& door = SceneObject::Create("Door", &house);
    // This second door lies higher in the tree but comes later. The search must return the one
    // inside the house, so it goes down a branch before it turns to the next.
    SceneObject::Create("Door", &town);
    EXPECT_EQ(GetHierarchyPath(&door), "Town/House/Door");
    EXPECT_EQ(GetHierarchyPath(&door, false), "Town/House");
    EXPECT_EQ(GetHierarchyPath(&door, true, 1), "House/Door");
    EXPECT_EQ(FindChildRecursively(town, "Door"), &door);
    EXPECT_EQ(FindChildRecursively(town, "Town"), nullptr);

    auto& onDoor = GetOrAddComponent<SphereCollider>(door);
    // With the flag set, a collider further down is good enough, and none is added to the town.
    EXPECT_EQ(&GetOrAddComponent<SphereCollider>(town, true), &onDoor);
    auto& onHouse = GetOrAddComponent<SphereCollider>(house);
    // An inactive door is passed over unless the caller asks for inactive objects as well.
    door.SetActive(false);
    EXPECT_TRUE(GetComponentsOnlyInChildren<SphereCollider>(onHouse).empty());
    EXPECT_EQ(GetComponentsOnlyInChildren<SphereCollider>(onHouse, true), std::vector{&onDoor});
    EXPECT_EQ(GetComponentsOnlyInParents<SphereCollider>(onDoor), std::vector{&onHouse});
    // Unlike the searches above, this takes the house's own collider too, and the one on the
    // inactive door: two in all.
    EXPECT_EQ(RemoveComponentsInChildren<SphereCollider>(onHouse), 2);
    world.RunFrames(1);
    EXPECT_FALSE(town.GetComponentInChildren<SphereCollider>(true));
}

TEST(Extensions, CurvesKeepBetweenTheirKeys)
{
    const Engine::Curve steps({{0, 0}, {1, 0.1f}, {2, 10}, {3, 10}, {4, 2}});
    // A quarter of the way from 10 down to 2 is 10 - 8 * 0.25 = 8.
    EXPECT_NEAR(AsLinear(steps).Evaluate(3.25f), 8, 1e-4f);
    const Engine::Curve smooth = AsClampedAuto(steps);
    // Samples 0 to 3, where the keys rise or stay level; a smooth curve that overshot a key would
    // fall again somewhere here.
    for (int i = 0; i < 30; i++)
        EXPECT_LE(smooth.Evaluate(static_cast<float>(i) / 10), smooth.Evaluate(static_cast<float>(i + 1) / 10) + 1e-5f);
    // The slope before this key is 0.1 and the one after it 9.9. The tangent is held to three
    // times the smaller, 0.3.
    EXPECT_NEAR(smooth.keys[1].outTangent, 0.3f, 0.01f);
}

TEST(Extensions, EachModePushesByItsOwnUnit)
{
    // A push of 1 on a mass of 2 for a step of 0.02 s: a force gives 1 / 2 * 0.02 = 0.01, an
    // acceleration 0.02, an impulse 1 / 2, and a change of velocity the full 1.
    for (const auto& [mode, speed] : {std::pair(ForceMode::Force, 0.01f), {ForceMode::Acceleration, 0.02f},
             {ForceMode::Impulse, 0.5f}, {ForceMode::VelocityChange, 1}}) {
        GameWorld world;
        SceneObject& ball = SceneObject::Create("Ball");
        ball.SetEulerAngles({0, 90, 0});
        ball.AddComponent<SphereCollider>();
        auto& body = ball.AddComponent<RigidBody>();
        body.SetMass(2);
        // The push is given in the ball's own space; turned by 90 degrees, its forward is the
        // world's x, which is read below.
        AddForce(body, Vector3::Forward(), mode, true);
        world.RunFrames(1);
        EXPECT_NEAR(body.Velocity().x, speed, 1e-3f);
    }
}

TEST(Extensions, CountCornersOnTheScreen)
{
    GameWorld world;
    auto& rect = SceneObject::Create("Card").AddComponent<Engine::LayoutRect>();
    rect.Object().SetPosition({20, 100, 0});
    // So close to the left edge, the two left corners are off the screen.
    EXPECT_EQ(IsVisibleCorners(rect), 2);
    rect.Object().SetPosition({100, 100, 0});
    EXPECT_TRUE(IsFullyVisible(rect));
}

TEST(Extensions, ListsTravelAsItems)
{
    GameWorld world;
    const std::vector<int> numbers{3, 1, 2};
    EXPECT_EQ(JSON::ToJson(numbers), R"({"Items":[3,1,2]})");
    // The indented form must read back the same, and an object without items gives an empty list.
    EXPECT_EQ(JSON::FromJson<int>(JSON::ToJson(numbers, true)), numbers);
    EXPECT_TRUE(JSON::FromJson<int>("{}").empty());
}

TEST(Extensions, NearestPointLiesOnTheLine)
{
    // The arguments are the direction, the point and a place on the line. The direction has length
    // 5 and must not stretch the result: from {1, 2, 0} the point lies 4 along z.
    EXPECT_EQ(VectorExtensionMethods::NearestPointOnLine({0, 0, 5}, {4, 4, 4}, {1, 2, 0}), Vector3(1, 2, 4));
}
