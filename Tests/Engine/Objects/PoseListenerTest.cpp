/*
 * Counts the calls that a pose listener gets when its object, a parent of that object or an
 * unrelated object moves, and when the object changes its parent.
 */
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

namespace {

struct Counter : Engine::IPoseListener {
    int changes = 0;
    void PoseChanged() override { changes++; }
};

} // namespace

TEST(PoseListener, HearsOfMovesOfTheObjectAndItsParents)
{
    TestWorld world;
    auto& parent = SceneObject::Create("Parent");
    auto& other = SceneObject::Create("Other");
    auto& child = SceneObject::Create("Child", &parent);
    Counter counter;
    child.SetPoseListener(&counter);
    child.SetLocalPosition({1, 0, 0});
    parent.SetRotation(Quaternion::Euler(0, 90, 0));
    EXPECT_EQ(counter.changes, 2);
    other.SetPosition({1, 0, 0});
    EXPECT_EQ(counter.changes, 2);
    child.SetParent(&other);
    EXPECT_GT(counter.changes, 2);
    // The counter is destroyed before the world, so it is detached first.
    child.SetPoseListener(nullptr);
}
