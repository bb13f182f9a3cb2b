/*
 * Runs a component through waking, starting, updating, cloning and destroying, and counts how
 * often its hooks and its nested routine got a turn.
 */
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

struct Counter : Component {
    int updates = 0;
    int woken = 0;
    int steps = 0;
    void OnWake() override { woken++; }
    void OnStart() override { StartRoutine(Count()); }
    void OnUpdate() override { updates++; }
    Routine Count()
    {
        co_await Nested();
        steps++;
    }
    Routine Nested()
    {
        for (int i = 0; i < 3; i++) {
            steps++;
            co_await Seconds(0.1);
        }
    }
};

TEST(Smoke, ComponentRuns)
{
    TestWorld world;
    auto& object = SceneObject::Create("Thing");
    auto& counter = object.AddComponent<Counter>();
    EXPECT_EQ(counter.woken, 1);
    world.RunFrames(10);
    EXPECT_EQ(counter.updates, 10);
    EXPECT_EQ(counter.steps, 2);
    world.RunFrames(10);
    // Three rounds of Nested and the one step that Count adds after it.
    EXPECT_EQ(counter.steps, 4);
    auto& copy = Clone(object);
    EXPECT_EQ(copy.GetComponent<Counter>()->woken, 1);
    Ref<SceneObject> reference = copy;
    Destroy(&copy);
    // Destroy takes effect with a later frame, so the reference still holds here.
    EXPECT_TRUE(reference);
    world.RunFrames(1);
    EXPECT_FALSE(reference);
}
