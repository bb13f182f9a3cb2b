/*
 * Posts calls to the main thread from other threads, from before a world exists and from inside a
 * posted call, and checks when and in what order they run.
 */
#include "Engine/Base/MainThread.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <array>
#include <thread>
#include <vector>

namespace MainThread = Engine::MainThread;

TEST(MainThread, RunsWhatFourThreadsPostInTheOrderOfEach)
{
    constexpr int threadCount = 4;
    constexpr int callCount = 20'000;
    MainThread::Adopt();
    // Touched only by the posted calls, which run one after another on the main thread, so it
    // needs no lock.
    std::array<int, threadCount> next{};
    int misplaced = 0;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < threadCount; thread++) {
        threads.emplace_back([&, thread] {
            for (int call = 0; call < callCount; call++) {
                MainThread::Post([&, thread, call] {
                    misplaced += next[static_cast<std::size_t>(thread)]++ != call || !MainThread::IsCurrent();
                });
            }
        });
    }
    // Drains while the threads are still posting; the drain after the joins takes whatever came
    // later.
    for (int round = 0; round < 100; round++)
        MainThread::Drain();
    for (std::thread& thread : threads)
        thread.join();
    MainThread::Drain();
    EXPECT_EQ(misplaced, 0);
    for (const int count : next)
        EXPECT_EQ(count, callCount);
}

TEST(MainThread, KeepsWhatIsPostedWithoutAWorldOrInsideACall)
{
    int count = 0;
    MainThread::Post([&] {
        count++;
        // A call posted by a running call waits for the next frame, so a call that keeps posting
        // itself can't hold up a frame.
        MainThread::Post([&] { count++; });
    });
    TestWorld world;
    world.RunFrames(1);
    EXPECT_EQ(count, 1);
    world.RunFrames(1);
    EXPECT_EQ(count, 2);
}
