#include "Game/Front/Monetisation/QuixPluginsBinding.h"

#include "Engine/Application/Application.h"
#include "Engine/Bridge/Conduct.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/BannerController.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Achievements/AchievementsWindow.h"
#include "Game/Front/Screens/Menus/AdBrakeWindow.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Widgets/WaitingWindow.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The whole game with its test advertisements; a test names the remote values that it needs.
class Monetisation : public testing::Test {
protected:
    static constexpr BonusType Bonus = BonusType::video_button_reward;

    // The values are a piece of JSON ending with its own comma, or nothing. They are written
    // before the world starts, and a video is awaited so that tests can show one at once. The live
    // version defaults to that of the test's build, which keeps the game out of review. Answers
    // from the start are dropped.
    QuixPluginsBinding& Start(const std::string& values = {}, const std::string& liveVersion = "1.0.0")
    {
        TestFolders::Write(world.folders.content / "Core/RemoteValues.json",
            R"({"CORE_CONFIG_DIFF": "",)" + values + "\"_GAME_VERSION_ON_STORE\": \"" + liveVersion + "\"}");
        world.Start();
        EXPECT_TRUE(world.RunUntil([] { return QuixPluginsBinding::Instance()->IsVideoAvailable(Bonus); }));
        answers.clear();
        return *QuixPluginsBinding::Instance();
    }
    static bool IsAdShowing() { return Engine::StandInScreen::Current() != nullptr; }
    // The two further frames let the game respond to the screen before a test looks at sound and
    // time.
    void WaitForAd()
    {
        ASSERT_TRUE(world.RunUntil(IsAdShowing));
        world.RunFrames(2);
    }
    // Needs a screen that is up. It closes as soon as closing is allowed, which may be before the
    // reward is earned; a test that wants the reward lets time run first.
    void CloseAd()
    {
        ASSERT_TRUE(world.RunUntil([] { return Engine::StandInScreen::Current()->MayBeClosed(); }, 15));
        Engine::StandInScreen::Current()->Answer(Engine::StandInAnswer::Closed);
        world.RunFrames(2);
    }
    static float Loudness() { return Engine::Mixer::Current().Volume(); }

    ScreenWorld world;
    // Declared before the subscriptions that write to it, and so destroyed after them.
    std::string answers;
    Subscription watched =
        QuixPluginsBinding::OnVideoWatchedAction().Subscribe([this](BonusType) { answers += "paid "; });
    Subscription failed =
        QuixPluginsBinding::OnVideoFailedEvent().Subscribe([this](BonusType) { answers += "failed "; });
};

} // namespace

TEST_F(Monetisation, ATicketPaysAtOnceInPlaceOfAVideo)
{
    QuixPluginsBinding& binding = Start();
    Wallet::SetTicketsAmount(1);
    // The time is halted beforehand to show that a ticket leaves it as it was, instead of setting
    // it running as the end of an advertisement would.
    Clock::SetTimeScale(0);
    EXPECT_TRUE(binding.ShowVideo(Bonus));
    EXPECT_EQ(answers, "paid ");
    EXPECT_EQ(Wallet::TicketsAmount(), 0);
    EXPECT_EQ(Clock::TimeScale(), 0);
    EXPECT_FALSE(IsAdShowing());
    EXPECT_FALSE(binding.ShowVideo(BonusType::none));
}

TEST_F(Monetisation, AVideoHoldsTheGameAndPaysWhenWatchedToItsEnd)
{
    QuixPluginsBinding& binding = Start();
    for (const bool isWatchedWhole : {true, false}) {
        SCOPED_TRACE(isWatchedWhole);
        answers.clear();
        // The second round needs a new video, which may take a while to load after the first.
        ASSERT_TRUE(world.RunUntil([&] { return binding.IsVideoAvailable(Bonus); }));
        EXPECT_TRUE(binding.ShowVideo(Bonus));
        WaitForAd();
        EXPECT_EQ(Loudness(), 0);
        EXPECT_EQ(Clock::TimeScale(), 0);
        EXPECT_FALSE(Engine::Pointer::IsEnabled());
        // A request during a video is refused before a ticket is spent. The ticket is then taken
        // back, or the next round would be paid by it and no video would come.
        Wallet::SetTicketsAmount(1);
        EXPECT_FALSE(binding.ShowVideo(Bonus));
        EXPECT_EQ(Wallet::TicketsAmount(), 1);
        Wallet::SetTicketsAmount(0);
        if (isWatchedWhole)
            world.Run(15s);
        CloseAd();
        EXPECT_EQ(answers, isWatchedWhole ? "paid " : "failed ");
        EXPECT_EQ(Loudness(), 1);
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_TRUE(Engine::Pointer::IsEnabled());
    }
}

TEST_F(Monetisation, InterstitialsKeepTheirDistance)
{
    // Two games are free at first, then an interstitial needs two more games and 30 seconds.
    // Asking whether one may be shown counts as a game, so the calls below are not mere queries:
    // two are refused, the third is granted.
    QuixPluginsBinding& binding = Start(
        R"("_GAME_END_AD_FREE_GAMES_NEXT_SESSIONS": "2", "_GAME_END_AD_INTERVAL": "2", "_GAME_END_AD_TIME_INTERVAL": "30",)");
    EXPECT_FALSE(binding.CanShowInterstitialAds());
    EXPECT_FALSE(binding.CanShowInterstitialAds());
    EXPECT_TRUE(binding.CanShowInterstitialAds());
    ASSERT_TRUE(world.RunUntil([&] { return binding.IsInterstitialReady(); }));
    EXPECT_TRUE(binding.ShowInterstitialAd());
    EXPECT_FALSE(binding.ShowVideo(Bonus)); // Two screens would lie on top of each other.
    WaitForAd();
    EXPECT_EQ(Loudness(), 0);
    CloseAd();
    EXPECT_EQ(Loudness(), 1);

    // The second call has reached two games, but the 30 seconds are still missing. After 31 more
    // seconds both conditions hold.
    EXPECT_FALSE(binding.CanShowInterstitialAds());
    EXPECT_FALSE(binding.CanShowInterstitialAds());
    world.Run(31s);
    EXPECT_TRUE(binding.CanShowInterstitialAds());
    // The reset starts the distance anew, so the next question is refused though one was granted
    // just before.
    binding.ResetInterstitial(true, false);
    EXPECT_FALSE(binding.CanShowInterstitialAds());

    // Either one is enough.
    RemoteValue::RemoteConfigFetchedSuccess({{"_GAME_INTERSTITIAL_INTERVAL_DEPENDENCY", "or"}});
    binding.ResetInterstitial();
    // With "or" the second game suffices, without waiting for the 30 seconds.
    EXPECT_FALSE(binding.CanShowInterstitialAds());
    EXPECT_TRUE(binding.CanShowInterstitialAds());
}

TEST_F(Monetisation, AnInterstitialThatNeverTellsItsEndIsForgottenByWhoPlaysOn)
{
    QuixPluginsBinding& binding = Start();
    ASSERT_TRUE(binding.ShowInterstitialAd(false));
    WaitForAd();
    EXPECT_EQ(Loudness(), 0);
    EXPECT_FALSE(binding.ShowVideo(Bonus));
    // In the first round the screen is still up, so a return to the game must not bring the sound
    // back. In the second it has gone without an answer, and the return frees the sound and lets a
    // video be shown again.
    for (const bool isGone : {false, true}) {
        if (isGone)
            Engine::StandInScreen::Current()->Close();
        world.Window<GameplayWindow>().HideWithoutTransition();
        world.Open<GameplayWindow>();
        EXPECT_EQ(Loudness(), isGone ? 1 : 0);
    }
    EXPECT_TRUE(binding.ShowVideo(Bonus));
}

TEST_F(Monetisation, TheStoresVersionEndsTheReview)
{
    struct Case {
        const char* live;
        bool isInReview;
    };
    // 0.9 lies below the build's version, so the review is still on.
    Start({}, "0.9");
    EXPECT_TRUE(QuixPluginsBinding::IsInReviewMode());
    // The test's build has the version 1.0.0. Once it is live, it stays so.
    for (const auto [live, isInReview] : {Case{"1.0", true}, {"1,0", true}, {"", true}, {"1.0.beta", true},
             {"1.0.0.0.1", true}, {"1.0.0", false}, {"0.1", false}}) {
        SCOPED_TRACE(live);
        RemoteValue::RemoteConfigFetchedSuccess({{"_GAME_VERSION_ON_STORE", live}});
        EXPECT_EQ(QuixPluginsBinding::IsInReviewMode(), isInReview);
        EXPECT_EQ(QuixPluginsBinding::Instance()->CanShowInterstitialAds(), !isInReview);
    }
}

TEST_F(Monetisation, TheReviewEndsThoughTheServicesRestartDuringTheFirstFetch)
{
    constexpr const char* plugin = "com.halvern.firebase.remoteconfig.FirebaseRemoteConfigWrapper";
    // The plugin stays silent, so the first fetch gets no answer. The world is started directly,
    // as the fixture's Start would also wait for a video.
    Engine::Bridge::SetConduct(plugin, Engine::Bridge::Conduct::Silent);
    world.Start();
    EXPECT_TRUE(QuixPluginsBinding::IsInReviewMode());
    Engine::Bridge::SetConduct(plugin, Engine::Bridge::Conduct::Good);
    // The services go while the fetch is still open, and the new ones must fetch again by
    // themselves. Doing so with the scene loaded is reported, which is expected below.
    Core::Deinitialize();
    Core::Initialize();
    EXPECT_TRUE(world.RunUntil([] { return !QuixPluginsBinding::IsInReviewMode(); }));
    world.ExpectProblem("Unload the scene before deinitializing Core");
}

TEST_F(Monetisation, ALongStretchOfPlayEndsInAnOffer)
{
    Start(R"("_GAME_FORCED_INTERSTITIAL_FIRST_SHOWING": "40", "_GAME_FORCED_INTERSTITIAL_INTERVAL": "20",)");
    const auto& window = world.Window<AdBrakeWindow>();
    // After 30 of the 40 seconds some 10 would be left; the reset puts 20 in their place. The
    // offer must therefore stay away for 15 seconds and come within the next 10.
    world.Run(30s);
    GameplayInterstitials::ResetInterval();
    EXPECT_NEAR(GameplayInterstitials::TimeToInterstitial(), 20, 2);
    EXPECT_FALSE(world.RunUntil([&] { return window.IsVisible(); }, 15));
    EXPECT_TRUE(world.RunUntil([&] { return window.IsVisible(); }, 10));
}

TEST_F(Monetisation, AnOfferThatIsLetGoEndsInAnInterstitialWhileTheGameStandsStill)
{
    Start();
    // No button is pressed, so the offer runs out by itself and the interstitial follows. The
    // window is gone by then, but the time must not run until the advertisement is closed.
    world.Window<AdBrakeWindow>().TryShow();
    WaitForAd();
    world.Settle();
    EXPECT_FALSE(world.Window<AdBrakeWindow>().IsVisible());
    EXPECT_EQ(Clock::TimeScale(), 0);
    CloseAd();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(Loudness(), 1);
}

TEST_F(Monetisation, ABreakGivesTheGameItsTimeBackHoweverItIsAnswered)
{
    QuixPluginsBinding& binding = Start();
    auto& window = world.Window<AdBrakeWindow>();
    window.TryShow();
    // A press during the window's entrance counts as well, and leads to a video instead of an
    // interstitial.
    window.EarningsButton(); // While it still comes.
    WaitForAd();
    world.Run(11s);
    CloseAd();
    EXPECT_EQ(answers, "paid ");
    world.Settle();
    EXPECT_EQ(Clock::TimeScale(), 1);

    // The second request finds the window already there, and the third comes while the
    // advertisement is up. Neither may leave the time halted or bring the window back: one closing
    // has to restore it.
    window.TryShow();
    world.Run(1s);
    window.TryShow();
    WaitForAd();
    binding.TryShowInterstitialByAdBreak();
    world.Run(3s);
    EXPECT_TRUE(window.IsHidden());
    CloseAd();
    world.Settle();
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(Monetisation, NoBreakComesOverAVideo)
{
    QuixPluginsBinding& binding = Start();
    // The break is asked for first and the video overtakes it. The break must then be dropped, not
    // put off: no window during the video and no advertisement after it.
    binding.TryShowInterstitialByAdBreak();
    EXPECT_TRUE(binding.ShowVideo(Bonus));
    WaitForAd();
    world.Run(3s);
    EXPECT_FALSE(world.Window<AdBrakeWindow>().IsVisible());
    CloseAd();
    EXPECT_FALSE(IsAdShowing());
}

TEST_F(Monetisation, AVideoLeavesNothingHeldWhenItsSceneGoes)
{
    QuixPluginsBinding& binding = Start();
    EXPECT_TRUE(binding.ShowVideo(Bonus));
    WaitForAd();
    // The binding goes while the video is still on the screen. Pointer and sound are given back at
    // once, the time when the screen closes.
    Engine::DestroyNow(&binding);
    EXPECT_TRUE(Engine::Pointer::IsEnabled());
    EXPECT_EQ(Loudness(), 1);
    CloseAd();
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(Monetisation, RatingOpensTheGamesPageInTheStore)
{
    const QuixPluginsBinding& binding = Start();
    std::string opened;
    // The override writes to a local text, so it is lifted at the end of the test.
    Engine::Application::OverrideOpenAddress([&](const std::string& address) {
        opened = address;
        return true;
    });
    binding.DisplayAppReviewPage();
    EXPECT_TRUE(opened.ends_with("/store/apps/details?id=" + Engine::Application::Identifier())) << opened;
    // A remote address takes the place of the store's page.
    RemoteValue::RemoteConfigFetchedSuccess({{"PM_REVIEW_URL", "https://town.example/rate"}});
    binding.DisplayAppReviewPage();
    EXPECT_EQ(opened, "https://town.example/rate");
    Engine::Application::OverrideOpenAddress({});
}

TEST_F(Monetisation, BannersShowOnTheirWindowsOnly)
{
    Start(R"("BANNERS_ENABLED": "True", "_GAME_INTERSTITIAL_BLOCK_BANNER": "False",)");
    std::string told;
    const Subscription shown = QuixPluginsBinding::BannerDisplayEvent().Subscribe([&] { told += "shown "; });
    const Subscription hidden = QuixPluginsBinding::BannerHideEvent().Subscribe([&] { told += "hidden "; });
    // Lets the banners of the start come and go, so that what is told afterwards belongs to the
    // settings window.
    world.Run(5s);
    told.clear();
    auto& settings = world.Open<SettingsWindow>();
    EXPECT_TRUE(world.RunUntil([&] { return told.ends_with("shown "); }, 2)) << told;
    settings.Hide();
    world.Settle();
    EXPECT_TRUE(told.ends_with("hidden ")) << told;
}

TEST_F(Monetisation, TheWindowWithTheFocusKeepsItsBanner)
{
    Start(
        R"("BANNERS_ENABLED": "True", "GAMEPLAY_BANNERS_ENABLED": "True", "_GAME_INTERSTITIAL_BLOCK_BANNER": "False",)");
    // Just the latest event is kept, as the number of changes on the way does not matter here.
    std::string last;
    const Subscription shown = QuixPluginsBinding::BannerDisplayEvent().Subscribe([&] { last = "shown"; });
    const Subscription hidden = QuixPluginsBinding::BannerHideEvent().Subscribe([&] { last = "hidden"; });
    // The wallet comes a moment later.
    auto& achievements = world.Open<AchievementsWindow>();
    world.Run(2s);
    EXPECT_EQ(last, "shown");
    achievements.Hide();
    world.Settle();
    world.Window<GameplayWindow>().Show();
    world.Settle();
    world.Run(2s);
    EXPECT_EQ(last, "shown");

    // A waiting notice on top leaves the banner alone, both when it comes and when it goes.
    auto& notice = world.Open<WaitingWindow>();
    EXPECT_EQ(last, "shown");
    notice.Hide();
    world.Settle();
    EXPECT_EQ(last, "shown");

    // The phone has no banner: it is hidden as soon as the phone opens and returns once the game
    // has the focus again.
    auto& phone = world.Open<PhoneHUD>();
    EXPECT_EQ(last, "hidden");
    phone.Hide();
    world.Settle();
    world.Run(1s);
    EXPECT_EQ(last, "shown");
}
