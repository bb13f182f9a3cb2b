/*
 * Checks how a single service starts and stops, in a form that finishes at once and in one that
 * answers through callbacks. Misplaced calls leave a message, and counters or a string of words
 * show what really ran.
 */
#include "Core/Services/CoreService.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

namespace {

struct Ready final : CoreService<> {
    void Initialize() override { starts++; }
    void Deinitialize() override { stops++; }
    int starts = 0;
    int stops = 0;
};

// Keeps the callback so that the test decides when and how the start ends; until then
// IsInitialized must stay false.
struct Slow final : AsyncCoreService<> {
    void Initialize(std::function<void(bool)> callback) override { answer = std::move(callback); }
    void Deinitialize(std::function<void()> callback) override { callback(); }
    std::function<void(bool)> answer;
};

} // namespace

TEST(CoreService, StartsAndStopsOnce)
{
    TestWorld world;
    // The temporary is gone after this line, but the messages below still use the name, so the
    // registration outlives it.
    Engine::Types().Add<Ready>("Tests.Ready");
    Ready service;
    service.StopService();
    EXPECT_TRUE(world.HasLogged("'Tests.Ready'. It is not initialized."));
    service.StartService();
    EXPECT_EQ(world.log.size(), 1u);
    service.StartService();
    EXPECT_TRUE(world.HasLogged("'Tests.Ready'. It's already initialized."));
    service.StopService();
    EXPECT_EQ(service.starts, 1);
    EXPECT_EQ(service.stops, 1);
}

TEST(AsyncCoreService, TellsHowEachStartAndStopEnded)
{
    TestWorld world;
    world.ExpectProblem("It is not initialized.");
    world.ExpectProblem("It's already initialized.");
    Slow service;
    std::string told;
    Engine::Subscriptions subscriptions;
    const auto note = [&told](const char* word) { return [&told, word] { told += word; }; };
    service.WillInitialize().Subscribe(subscriptions, note("will "));
    service.InitializationSucceeded().Subscribe(subscriptions, note("succeeded "));
    service.InitializationFailed().Subscribe(subscriptions, note("failed "));
    service.WillDeinitialize().Subscribe(subscriptions, note("willStop "));
    service.Deinitialized().Subscribe(subscriptions, note("stopped "));

    service.StopService(); // Whoever waits for its end must go on.
    EXPECT_EQ(std::exchange(told, {}), "stopped ");
    // The failure comes first, which shows that a failed start can be repeated.
    for (const bool result : {false, true}) {
        service.StartService();
        EXPECT_FALSE(service.IsInitialized());
        service.answer(result);
        EXPECT_EQ(service.IsInitialized(), result);
    }
    // Already running: this is logged and adds no event to told.
    service.StartService();
    service.StopService();
    EXPECT_EQ(told, "will failed will succeeded willStop stopped ");
}
