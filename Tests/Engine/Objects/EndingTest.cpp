/*
 * Checks what still happens once components, objects, task sources or the whole world have ended.
 * Mortal lets a test plug in what its update and its destruction do, and counts the waits that
 * finish. Coroutines take a shared_ptr by value, so its use count shows whether their frames have
 * been released.
 */
#include "Engine/Names.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>

using namespace std::chrono_literals;
using Engine::Scenes;
using Engine::World;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Mortal : Component {
    std::function<void()> update = [] { };
    std::function<void()> lastWill = [] { };
    int steps = 0;

    void OnUpdate() override { update(); }
    void OnDestroyed() override { lastWill(); }

    Task<> Later([[maybe_unused]] std::shared_ptr<int> held)
    {
        co_await Engine::Delay(0.1);
        steps++;
    }
    // Ends its own component before the first wait. The coroutine is still running at that moment,
    // so it can only be dropped at the co_await, and resuming after it counts as a failure.
    Task<> DestroyItself([[maybe_unused]] std::shared_ptr<int> held)
    {
        DestroyNow(this);
        co_await Engine::Delay(0.1);
        ADD_FAILURE();
    }
    template<class Awaited>
    Routine WaitFor(Awaited awaited)
    {
        co_await awaited;
        steps++;
    }
};

Mortal& NewMortal()
{
    return SceneObject::Create("Mortal").AddComponent<Mortal>();
}

Task<> WaitFor(Task<> task, [[maybe_unused]] std::shared_ptr<int> held)
{
    co_await task;
    ADD_FAILURE();
}

} // namespace

TEST(Ending, ADestroyedComponentHearsNothingMore)
{
    TestWorld world;
    Event<> plain;
    SceneEvent<int> authored;
    int heard = 0;
    Mortal& mortal = NewMortal();
    mortal.Listen(plain, [&] { heard++; });
    mortal.Listen(authored, [&](int amount) { heard += amount; });
    // The first round brings 1 + 10 = 11. In the second the listeners are gone, so the sum stays
    // 11, and DestroyNow meets a component that has already ended.
    for (int round = 0; round < 2; round++) {
        plain.Raise();
        authored.Raise(10);
        EXPECT_EQ(heard, 11);
        DestroyNow(&mortal);
    }
}

TEST(Ending, UsingADeadReferenceIsLoggedWithItsPlace)
{
    TestWorld world;
    const Ref<SceneObject> target = SceneObject::Create("Target");
    NewMortal().update = [target] { target->SetPosition({}); };
    Destroy(target.Get());
    // Destroy takes effect at the end of the frame, so the first update still finds the target and
    // only the second one logs a problem.
    world.RunFrames(2);
    EXPECT_THAT(world.TakeProblems(), ElementsAre(AllOf(HasSubstr("\"Mortal\""), HasSubstr("destroyed"))));
    EXPECT_THROW(*Ref<SceneObject>(), std::logic_error);
}

TEST(Ending, ATaskEndsWithItsComponent)
{
    TestWorld world;
    const auto witness = std::make_shared<int>();
    Mortal& survivor = NewMortal();
    Mortal& mortal = NewMortal();
    survivor.Later({});
    const Task<> task = mortal.Later(witness);
    WaitFor(task, witness);
    DestroyNow(&mortal.Object());
    NewMortal().DestroyItself(witness);
    // Three coroutines held a copy: Later, the WaitFor that awaited it, and DestroyItself. All
    // must be released at once, before any time passes.
    EXPECT_EQ(witness.use_count(), 1);
    EXPECT_TRUE(task.IsAbandoned());
    // Well past the 0.1 second delays, so a coroutine that wrongly lived on would resume and show
    // itself.
    world.Run(1s);
    EXPECT_EQ(survivor.steps, 1);
}

TEST(Ending, NobodyWaitsForATaskWhoseSourceIsGone)
{
    TestWorld world;
    const auto witness = std::make_shared<int>();
    Mortal& mortal = NewMortal();
    auto source = std::make_optional<TaskSource<>>();
    const Task<> task = source->Awaited();
    // One routine begins to wait while the source exists, the other after it has gone. Both must
    // end without taking their step.
    const RoutineHandle early = mortal.StartRoutine(mortal.WaitFor(task));
    source.reset();
    const RoutineHandle late = mortal.StartRoutine(mortal.WaitFor(task));
    WaitFor(task, witness);
    world.RunFrames(1);
    EXPECT_FALSE(early.IsRunning() || late.IsRunning());
    EXPECT_EQ(mortal.steps, 0);
    EXPECT_EQ(witness.use_count(), 1);
}

TEST(Ending, AConditionThatThrowsEndsItsRoutine)
{
    TestWorld world;
    Mortal& mortal = NewMortal();
    const RoutineHandle routine =
        mortal.StartRoutine(mortal.WaitFor(Until{[]() -> bool { throw std::runtime_error("on purpose"); }}));
    // Five frames but a single logged problem: a condition that has thrown is not asked again.
    world.RunFrames(5);
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_EQ(mortal.steps, 0);
    EXPECT_THAT(world.TakeProblems(), ElementsAre(AllOf(HasSubstr("\"Mortal\""), HasSubstr("on purpose"))));
}

TEST(Ending, ADestroyedObjectJoinsNoTreeAndTakesNoChildren)
{
    TestWorld world;
    SceneObject& dead = SceneObject::Create("Dead");
    SceneObject& alive = SceneObject::Create("Alive");
    DestroyNow(&dead);
    // The object can still be called after DestroyNow, but these calls must change nothing, so
    // alive remains a root of the active scene.
    dead.Persist();
    dead.SetSiblingIndex(1);
    alive.SetParent(&dead);
    EXPECT_EQ(dead.SiblingIndex(), 0);
    world.RunFrames(1);
    EXPECT_THAT(Scenes::Lasting().Roots(), ElementsAre());
    EXPECT_THAT(Scenes::Active().Roots(), ElementsAre(&alive));
}

TEST(Ending, ObjectsMadeWhileTheWorldEndsGoBeforeTheRooms)
{
    // Lives outside the inner block because it is set while the world is being torn down and read
    // afterwards.
    bool hasHeirEnded = false;
    {
        TestWorld world;
        Mortal& lasting = NewMortal();
        lasting.Object().Persist();
        // The heir is born during the teardown and nobody destroys it by hand, so the world has to
        // look again for objects after ending the first ones.
        lasting.lastWill = [&] {
            Mortal& heir = NewMortal();
            heir.Object().AddComponent<Engine::RigidBody>();
            heir.lastWill = [&] { hasHeirEnded = true; };
        };
    }
    EXPECT_TRUE(hasHeirEnded);
}

TEST(Ending, ADroppedRoomIsNotFoundAnyMore)
{
    struct Later {
        int value = 0;
    };
    struct Earlier {
        ~Earlier()
        {
            // Rooms are dropped in reverse order of their making, so Later has gone by now.
            // HasRoom must be asked first, because Room makes a missing room anew, with value 0
            // instead of the 1 set below.
            EXPECT_FALSE(World::Current().HasRoom<Later>());
            EXPECT_EQ(World::Current().Room<Later>().value, 0);
        }
    };
    TestWorld world;
    World::Current().Room<Earlier>();
    World::Current().Room<Later>().value = 1;
}
