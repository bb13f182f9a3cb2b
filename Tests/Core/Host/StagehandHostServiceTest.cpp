#include "Core/Host/StagehandHostService.h"
#include "Core/Host/AsyncOperationYieldInstruction.h"
#include "Core/Host/ThreadUtility.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <map>

using namespace Halvern;
using Utility::ThreadUtility::ExecuteOnMainThread;

namespace {

struct HostTest : testing::Test {
    HostTest() { host.StartService(); }

    std::function<void()> Note(const char* word)
    {
        return [this, word] { journal += std::string(word) + std::to_string(Clock::FrameCount() - firstFrame) + " "; };
    }

    TestWorld world;
    Vantor::StagehandHostService host;
    std::string journal;
    int firstFrame = Clock::FrameCount();
};

Routine Pause()
{
    co_await NextFrame();
}

} // namespace

TEST_F(HostTest, CallsBackAfterGameTimeOrRealTime)
{
    host.InvokeAfter(Note("game"), 0.04f);
    host.InvokeAfterRealtime(Note("real"), 0.04f);
    host.InvokeAfterRealtime(Note("soon"), 0);
    host.InvokeAfterRealtime(Note("never"), -1);
    EXPECT_FALSE(host.InvokeAfter({}, 0).IsRunning());
    Clock::SetTimeScale(0);
    world.RunFrames(5);
    EXPECT_EQ(journal, "soon1 real2 ");
    Clock::SetTimeScale(1);
    world.RunFrames(5);
    EXPECT_EQ(journal, "soon1 real2 game7 ");
}

TEST_F(HostTest, CancelsACallThatHasNotCome)
{
    auto late = host.InvokeAfter(Note("late"), 0.1f);
    auto early = host.InvokeAfter(Note("early"), 0.02f);
    world.RunFrames(1);
    host.CancelInvokeAfter(late);
    EXPECT_TRUE(world.log.empty());
    host.CancelInvokeAfter(early);
    EXPECT_TRUE(world.HasLogged("Could not find delegate. Impossible to cancel invokation."));
    world.RunFrames(10);
    EXPECT_EQ(journal, "early1 ");
}

TEST_F(HostTest, RoutinesEndWithTheService)
{
    host.StartRoutine(Pause(), Note("paused"));
    auto stopped = host.StartRoutine(Pause(), Note("stopped"));
    stopped.Stop();
    world.RunFrames(2);
    EXPECT_EQ(journal, "paused1 ");

    const auto disabled = host.Disable().Subscribe(Note("disabled"));
    host.InvokeAfter(Note("late"), 0.1f);
    host.StopService();
    EXPECT_FALSE(host.StartRoutine(Pause(), Note("refused")).IsRunning());
    world.RunFrames(10);
    EXPECT_EQ(journal, "paused1 disabled2 ");
}

TEST_F(HostTest, PassesTheEnginesCallsOn)
{
    host.StopService(); // Its events outlast it.
    const auto update = host.Update().Subscribe(Note("update"));
    const auto late = host.LateFrameUpdate().Subscribe(Note("late"));
    const auto pause =
        host.ApplicationPause().Subscribe([this](bool isPaused) { journal += isPaused ? "pause " : "resume "; });
    const auto quit = host.ApplicationQuit().Subscribe(Note("quit"));
    host.StartService();
    std::thread([this] { ExecuteOnMainThread(Note("posted")); }).join();
    ExecuteOnMainThread({});
    ExecuteOnMainThread(Note("direct"));
    world.RunFrames(1);
    Engine::World::Current().Pause(true);
    Engine::World::Current().Quit();
    EXPECT_EQ(journal, "direct0 update1 posted1 late1 pause quit1 ");
}

TEST(ThreadUtility, CallsOfOneThreadStayInOrder)
{
    TestWorld world;
    constexpr int count = 10'000;
    std::map<int, int> last;
    std::vector<std::thread> threads;
    for (int number = 0; number < 4; number++) {
        threads.push_back(Utility::ThreadUtility::RunMethodInThread("Post", [&last, number] {
            for (int i = 1; i <= count; i++) {
                ExecuteOnMainThread([&last, number, i] {
                    EXPECT_EQ(last[number] + 1, i);
                    last[number] = i;
                });
            }
        }));
    }
    while (last.size() < 4
        || std::any_of(last.begin(), last.end(), [](const auto& entry) { return entry.second < count; }))
        world.RunFrames(1);
    for (std::thread& thread : threads)
        thread.join();

    Utility::ThreadUtility::RunMethodInThread(
        "Fail", [] { throw std::runtime_error("Lost."); }, [] { throw 7; }) // NOLINT(hicpp-exception-baseclass)
        .join();
    EXPECT_TRUE(world.HasLogged("Exception while executing thread:\nLost."));
    EXPECT_TRUE(world.HasLogged("Exception while executing thread:\nAn exception of an unknown type."));
}

TEST(ThreadUtility, AwaitsAMethodWhoseEndComesLaterOrNever)
{
    TestWorld world;
    int ends = 0;
    const auto run = [&ends](std::function<std::future<void>()> method) {
        Utility::ThreadUtility::RunMethodInThreadAsync("Late", std::move(method), [&ends] { ends++; }).join();
    };
    run([] { return std::async(std::launch::deferred, [] { throw std::runtime_error("Torn."); }); });
    EXPECT_TRUE(world.HasLogged("Torn."));
    run([] { return std::promise<void>().get_future(); });
    EXPECT_TRUE(world.HasLogged("[Thread / Late] Result: Async task cancelled."));
    run({});
    EXPECT_TRUE(world.HasLogged("Target method passed to the thread is null"));
    EXPECT_EQ(ends, 2);
}

TEST_F(HostTest, ARoutineWaitsForASceneAndHearsOfItsProgress)
{
    const auto load = WaitForSceneLoad("Samples/Canvas", Engine::LoadMode::Added);
    float progress = 0;
    const auto heard = load->ProgressChangedTo.Subscribe([&](float value) { progress = value; });
    bool wasThere = false;
    const auto wait = [](std::shared_ptr<AsyncOperationYieldInstruction> load) -> Engine::Routine { co_await load; };
    host.StartRoutine(wait(load), [&] { wasThere = Engine::Scenes::Find("Samples/Canvas"); });
    world.RunFrames(50);
    EXPECT_TRUE(wasThere);
    EXPECT_EQ(progress, 1);
}
