/*
 * Runs coroutines on a component and checks when each kind of wait ends, and what nesting,
 * exceptions, stopping and the end of the object do to them. Player's routines write into steps; a
 * test runs some frames, takes the list and compares what was written and in which order. Some
 * routines also hold a copy of witness, so its use count tells whether their locals have been
 * destroyed.
 */
#include "Engine/Names.h"
#include "Engine/Objects/World.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

using testing::ElementsAre;

namespace {

struct Player : Component {
    std::vector<std::string> steps;
    RoutineHandle handle;
    std::shared_ptr<int> witness = std::make_shared<int>(); // Counts the routines that still hold their locals.

    // Writes its name, waits, writes it again.
    template<class Wait>
    Routine Play(std::string name, Wait wait)
    {
        steps.push_back(name);
        co_await wait;
        steps.push_back(name);
    }
    Routine PlayTwice(std::string name)
    {
        const auto held = witness;
        co_await Play(name, NextFrame());
        co_await Play(name, NextFrame());
    }
    // Throw(1) waits a frame and awaits Throw(0), which waits another and throws, so in the second
    // frame the exception passes through one nested routine before it reaches the caller.
    Routine Throw(int depth)
    {
        co_await NextFrame();
        if (depth == 0)
            throw std::runtime_error("on purpose");
        co_await Throw(depth - 1);
    }
    Routine CatchAndGoOn()
    {
        try {
            co_await Throw(1);
        } catch (const std::runtime_error& exception) {
            steps.push_back(exception.what());
        }
        co_await NextFrame();
        steps.push_back("on");
    }
    Routine StopItself()
    {
        const auto held = witness;
        co_await NextFrame();
        // Stopping does not cut off the code that is running: "last" is still written, and the
        // routine ends at its next wait.
        handle.Stop();
        steps.push_back("last");
        co_await NextFrame();
        steps.push_back("never");
    }
    Routine DestroyItself()
    {
        const auto held = witness;
        co_await NextFrame();
        // Nothing after this line may touch a member, as the component goes with its object.
        DestroyNow(&Object());
        co_await NextFrame();
        ADD_FAILURE();
    }

    std::vector<std::string> Take() { return std::exchange(steps, {}); }
};

struct Routines : testing::Test {
    TestWorld world;
    Player& player = SceneObject::Create("Player").AddComponent<Player>();
};

} // namespace

TEST_F(Routines, FirstStepRunsInsideTheCallAndEqualWaitsKeepTheirOrder)
{
    // The two waits of 0.1 s end in the fifth frame: nothing comes after 1 + 3 frames, and both
    // come in the next, in the order of their start.
    player.StartRoutine(player.Play("a", Seconds(0.1)));
    player.StartRoutine(player.Play("b", Seconds(0.1)));
    player.StartRoutine(player.Play("c", NextFrame()));
    EXPECT_THAT(player.Take(), ElementsAre("a", "b", "c"));
    world.RunFrames(1);
    EXPECT_THAT(player.Take(), ElementsAre("c"));
    world.RunFrames(3);
    EXPECT_THAT(player.Take(), ElementsAre());
    world.RunFrames(1);
    EXPECT_THAT(player.Take(), ElementsAre("a", "b"));
}

TEST_F(Routines, EachWaitEndsInItsOwnTime)
{
    world.SetFrameSeconds(0.04);
    // A frame of 0.04 real seconds is now 0.02 seconds of game time, so RealSeconds(0.04) ends in
    // the first frame and Seconds(0.04) in the second.
    Clock::SetTimeScale(0.5f); // One physics step a frame.
    bool isOpen = false;
    const RoutineHandle first = player.StartRoutine(player.Play("game", Seconds(0.04)));
    player.StartRoutine(player.Play("real", RealSeconds(0.04)));
    player.StartRoutine(player.Play("open", Until{[&] { return isOpen; }}));
    // Waits for the routine "game" by its handle, and goes on in the same frame in which that one
    // ends.
    player.StartRoutine(player.Play("after", first));
    player.StartRoutine(player.Play("end", EndOfFrame()));
    player.StartRoutine(player.Play("step", NextPhysicsStep()));
    player.StartRoutine(player.Play("never", Seconds(1e9)));
    player.Take();
    world.RunFrames(1);
    EXPECT_THAT(player.Take(), ElementsAre("step", "real", "end"));
    isOpen = true;
    world.RunFrames(1);
    EXPECT_THAT(player.Take(), ElementsAre("game", "open", "after"));
    EXPECT_EQ(Engine::World::Current().RunningRoutines().Count(), 1);
}

TEST_F(Routines, NestedRoutinesRunAsPartsOfTheirCaller)
{
    // The call itself writes the first "a". The next frame writes the second, which ends the first
    // Play, and goes straight on into the second Play, which writes the third and waits.
    player.handle = player.StartRoutine(player.PlayTwice("a"));
    world.RunFrames(1);
    EXPECT_THAT(player.Take(), ElementsAre("a", "a", "a"));
    player.handle.Stop();
    EXPECT_FALSE(player.handle.IsRunning());
    // Only the member is left, so Stop has destroyed the locals of the waiting routine at once.
    EXPECT_EQ(player.witness.use_count(), 1);
    world.RunFrames(2);
    EXPECT_THAT(player.Take(), ElementsAre());
}

TEST_F(Routines, ExceptionsReachTheCallerOrTheLog)
{
    player.StartRoutine(player.CatchAndGoOn());
    world.RunFrames(3);
    EXPECT_THAT(player.Take(), ElementsAre("on purpose", "on"));
    EXPECT_TRUE(world.log.empty());
    player.StartRoutine(player.Throw(1));
    world.RunFrames(3);
    EXPECT_TRUE(world.HasLogged("a routine of"));
    EXPECT_TRUE(world.HasLogged("on \"Player\": on purpose"));
}

TEST_F(Routines, EndFromInsideAndWithTheirObject)
{
    world.ExpectProblem("A routine cannot start");
    player.handle = player.StartRoutine(player.StopItself());
    world.RunFrames(3);
    EXPECT_THAT(player.Take(), ElementsAre("last"));

    // Disabling the component leaves this routine running, but deactivating its object ends it,
    // and activating the object again does not bring it back.
    player.StartRoutine(player.PlayTwice("a"));
    player.SetEnabled(false);
    world.RunFrames(1);
    EXPECT_EQ(player.Take().size(), 3u) << "A disabled component's routines go on.";
    player.Object().SetActive(false);
    EXPECT_EQ(player.witness.use_count(), 1);
    EXPECT_FALSE(player.StartRoutine(player.PlayTwice("a")).IsRunning());
    player.Object().SetActive(true);
    world.RunFrames(2);
    EXPECT_THAT(player.Take(), ElementsAre());

    // The player is destroyed below, so the test keeps a pointer of its own. A count of 1 then
    // means that the component and both routines have let go of theirs.
    const auto witness = player.witness;
    player.StartRoutine(player.DestroyItself());
    player.StartRoutine(player.PlayTwice("b"));
    world.RunFrames(2);
    EXPECT_EQ(witness.use_count(), 1);
    EXPECT_EQ(Engine::World::Current().RunningRoutines().Count(), 0);
}
