/*
 * Plays a won mission and a rewarded film while the analytics throw, and checks that the money,
 * the player's walk, the reward and the time scale come out as usual. The broken analytics go into
 * the world's room before the start, and the exception is expected as a reported problem at the
 * end.
 */
#include "Core/Services/Core.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Missions/Story/StoryWorld.h"
#include "RemoteConfig/Analytics/IFirebase.h"
#include "TestSupport/BrokenFirebase.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// It claims to be initialized and lets setup pass, so that the game does go on to send events and
// meets the broken calls of the base.
struct PhonesAnalytics final : BrokenAnalytics<Halvern::Firebase::IFirebase> {
    void SetSessionTimeoutDuration(std::int64_t) override { }
    bool IsInitialized() const override { return true; }
    void Initialize() override { }
    void Deinitialize() override { }
};

} // namespace

TEST(EventManager, NobodysWorkEndsWithAnEventThatCannotBeSent)
{
    StoryWorld world;
    World::Current().Room<std::unique_ptr<Halvern::Firebase::IFirebase>>() = std::make_unique<PhonesAnalytics>();
    // Without a network the video request ends in the game's own film, for which the panel is
    // awaited below.
    Engine::Application::OverrideReachability(Engine::Reachability::None);
    world.Start();
    ASSERT_TRUE(Core::IsInitialized());
    ASSERT_TRUE(QuixPluginsBinding::IsReady()); // Otherwise nothing would be sent.

    // A won job has its page, which pays, and he walks on.
    world.Win(3);
    ASSERT_TRUE(world.Window<ResultsWindow>().IsVisible());
    Wallet::SetMoneyAmount(0);
    world.Window<ResultsWindow>().ButtonNormal();
    EXPECT_TRUE(world.WaitForResultsToGo());
    EXPECT_GT(Wallet::MoneyAmount(), 0);
    const Vector3 start = Player::Instance->Object().Position();
    world.TakeAStep();
    EXPECT_GT((Player::Instance->Object().Position() - start).Length(), 0.1f);

    // So does the game's own film.
    bool isPaid = false;
    ASSERT_TRUE(QuixPluginsBinding::Instance()->ShowVideo(
        BonusType::video_button_reward, [&](bool isWatched) { isPaid = isWatched; }));
    ASSERT_TRUE(world.RunUntil([] { return DisplayAppPanel::Instance()->IsShowing(); }));
    world.Run(14s);
    // The first click does not end the film yet; the second, two seconds later, does.
    for (int i = 0; i < 2; i++) {
        world.Click(*DisplayAppPanel::Instance()->Object().Find("Screen/Safe/Close"));
        world.Run(2s);
    }
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Clock::TimeScale(), 1);

    // The override is static and would otherwise reach into later tests.
    Engine::Application::OverrideReachability({});
    world.ExpectProblem("An exception left Halvern::Firebase::IFirebaseService: The analytics are broken.");
}
