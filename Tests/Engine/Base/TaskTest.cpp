/*
 * Checks how tasks, which are coroutines, pass on results, failures and cancellation, and that
 * their locals are freed when nobody can resume them any more. The tests complete a TaskSource by
 * hand or let the world run frames for delays and background work. Coroutines note what they did
 * in the fixture's steps, and some hold a copy of its witness, whose use count tells whether they
 * still exist.
 */
#include "Engine/Base/Task.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

using testing::ElementsAre;

namespace {

struct Tasks : testing::Test {
    TestWorld world;
    std::vector<std::string> steps;

    Task<int> Double(Task<int> number) { co_return 2 * co_await number; }
    Task<> Wait(double seconds, Cancellation cancellation)
    {
        // This copy lives as long as the coroutine does, also while it is suspended.
        const auto held = witness;
        try {
            co_await Engine::Delay(seconds, cancellation);
            steps.push_back("over");
        } catch (const Engine::Cancelled&) {
            steps.push_back("cancelled");
            // Passed on, so that whoever waits for this task sees the cancellation too.
            throw;
        }
    }
    std::shared_ptr<int> witness = std::make_shared<int>();
};

} // namespace

TEST_F(Tasks, ResultsAndExceptionsPassThroughThoseWhoWait)
{
    const TaskSource<int> source;
    // Each Double waits for the one inside it, so a 1 from the source comes out as 4.
    const Task<int> four = Double(Double(source.Awaited()));
    EXPECT_FALSE(four.IsDone());
    source.Complete(1);
    // Only the first completion counts; this one changes nothing.
    source.Complete(2);
    EXPECT_EQ(four.Result(), 4);

    const TaskSource<int> broken;
    const Task<int> none = Double(broken.Awaited());
    broken.Fail(std::make_exception_ptr(std::runtime_error("on purpose")));
    EXPECT_THROW(none.Result(), std::runtime_error);
    // The failure went to the holder of the task, so it isn't logged. The task below is dropped at
    // once, so the log is the only place left for its failure.
    EXPECT_TRUE(world.log.empty());
    Double(broken.Awaited());
    EXPECT_TRUE(world.HasLogged("on purpose"));
}

TEST_F(Tasks, DelaysPassInRealTimeAndCanBeCancelled)
{
    Clock::SetTimeScale(0);
    const Cancellation cancellation;
    const Task<> longest = Wait(9, cancellation);
    const Task<> first = Engine::FirstOf(longest, Wait(0.05, {}));
    // Two frames are 0.04 s, still short of the 0.05 s; the third passes it. The game's clock
    // stands still, so this is real time.
    world.RunFrames(2);
    EXPECT_FALSE(first.IsDone());
    world.RunFrames(1);
    EXPECT_TRUE(first.IsDone());
    cancellation.Request();
    // The request reaches the copy that the coroutine was given, and ends the wait without another
    // frame. A wait begun after the request ends at once.
    EXPECT_THROW(longest.Result(), Engine::Cancelled);
    EXPECT_THROW(Wait(1, cancellation).Result(), Engine::Cancelled);
    EXPECT_THAT(steps, ElementsAre("over", "cancelled", "cancelled"));
}

TEST_F(Tasks, WorkOfOtherThreadsComesBackToTheMainThread)
{
    const Task<bool> wasElsewhere = Engine::Background::Compute([] { return !Engine::MainThread::IsCurrent(); });
    const Task<> failed = Engine::Background::Compute([] { throw std::runtime_error("on purpose"); });
    failed.Then([&] { steps.push_back(Engine::MainThread::IsCurrent() ? "here" : "elsewhere"); });
    // However fast the other thread is, its result is handed over only when the main thread runs a
    // frame.
    EXPECT_FALSE(wasElsewhere.IsDone());
    world.RunFrames(1);
    EXPECT_TRUE(wasElsewhere.Result());
    EXPECT_THROW(failed.Result(), std::runtime_error);
    EXPECT_THAT(steps, ElementsAre("here"));
}

TEST_F(Tasks, RoutinesWaitForTasks)
{
    struct Waiter : Component {
        int seen = 0;
        Routine Read(Task<int> number)
        {
            // Waits without taking the value, which is then read from the finished task.
            co_await number;
            seen = number.Result();
        }
    };
    auto& waiter = SceneObject::Create("Waiter").AddComponent<Waiter>();
    const TaskSource<int> source;
    waiter.StartRoutine(waiter.Read(source.Awaited()));
    source.Complete(7);
    world.RunFrames(1);
    EXPECT_EQ(waiter.seen, 7);
}

// Nobody can end these tasks any more: their locals must not stay behind.
TEST_F(Tasks, ThoseWhoWaitInVainAreEnded)
{
    const auto wait = [this](Task<int> number) { return Double(Double(number)); };
    std::optional<TaskSource<int>> source(std::in_place);
    const Task<int> never = wait(source->Awaited());
    // The task is dropped, but the pending delay keeps its coroutine and with it the second use of
    // the witness.
    Wait(1, {});
    EXPECT_EQ(witness.use_count(), 2);
    source.reset();
    Engine::DropDelays();
    EXPECT_EQ(witness.use_count(), 1);
    EXPECT_FALSE(never.IsDone());
    // The coroutines were destroyed where they stood: neither the line after the delay nor the
    // handler for the cancellation ran.
    EXPECT_TRUE(steps.empty());
}

// As one that tells somebody of its progress, who then wants no more of it.
TEST_F(Tasks, OneWhoseOwnerDiesWhileItRunsEndsAtItsNextWait)
{
    struct Owner : Engine::TaskOwner {
        // The last parameter has no name because it only ties the witness to the coroutine. The
        // steps come as a pointer since the owner may be gone when they are needed.
        Task<> Tell(std::function<void()> call, Task<> next, std::vector<std::string>* steps, std::shared_ptr<int>)
        {
            // This call may destroy the owner, so nothing after it may touch the object.
            call();
            co_await next;
            steps->emplace_back("went on");
        }
    };
    const TaskSource<> open;
    const TaskSource<> over;
    over.Complete();
    // The task must end at its wait both when that would suspend and when the awaited task is
    // already done.
    for (const auto& source : {open, over}) {
        auto owner = std::make_unique<Owner>();
        owner->Tell([&] { owner.reset(); }, source.Awaited(), &steps, witness);
        EXPECT_EQ(witness.use_count(), 1);
    }
    // Completing the source now must not wake a coroutine that has ended.
    open.Complete();
    EXPECT_TRUE(steps.empty());
}
