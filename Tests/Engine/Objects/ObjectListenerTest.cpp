/*
 * Counts what an object tells its listener about changes of pose and of the calls its components
 * want. The listener is passed as a plain pointer, so each test takes it off again before the
 * Counter goes out of scope, which happens before the world ends.
 */
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

namespace {

struct Counter : Engine::IObjectListener {
    int poses = 0;
    int calls = 0;
    void OnPoseChanged() override { poses++; }
    void OnCallsChanged() override { calls++; }
    void OnLayerChanged() override { }
};

struct Updated : Component {
    void OnUpdate() override { }
};

} // namespace

TEST(ObjectListener, HearsOfMovesOfTheObjectAndItsParents)
{
    TestWorld world;
    auto& parent = SceneObject::Create("Parent");
    auto& other = SceneObject::Create("Other");
    auto& child = SceneObject::Create("Child", &parent);
    Counter counter;
    child.SetListener(&counter);
    child.SetLocalPosition({1, 0, 0});
    parent.SetRotation(Quaternion::Euler(0, 90, 0));
    // One for the child's own move and one for the turn of its parent.
    EXPECT_EQ(counter.poses, 2);
    other.SetPosition({1, 0, 0});
    EXPECT_EQ(counter.poses, 2);
    child.SetParent(&other);
    // Only a rise is required, as the number of reports for one change of parent is left open.
    EXPECT_GT(counter.poses, 2);
    child.SetListener(nullptr);
}

TEST(ObjectListener, HearsOfNewCallsOnce)
{
    TestWorld world;
    auto& object = SceneObject::Create("Object");
    Counter counter;
    object.SetListener(&counter);
    object.AddComponent<Updated>();
    object.AddComponent<Updated>();
    // The second component wants the same call as the first, so the object's set of calls stays as
    // it was and nothing is reported.
    EXPECT_EQ(counter.calls, 1);
    EXPECT_TRUE(object.Calls() & Engine::Call::Update);
    object.SetListener(nullptr);
}
