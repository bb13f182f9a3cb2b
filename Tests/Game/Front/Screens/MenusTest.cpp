/*
 * Drives the settings, language, question, rating and ad break windows through clicks and keys, as
 * a player would, and reads the outcome from the engine, the preferences and the wallet.
 * ScreenWorld starts the game and finds widgets by their path. The windows share Clock::TimeScale:
 * several set it to 0 while open and must put back the value they found. What is stored before
 * Start is what the game begins with, so the order of those two steps matters.
 */
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Menus/AdBrakeWindow.h"
#include "Game/Front/Screens/Menus/LanguageWindow.h"
#include "Game/Front/Screens/Menus/QuestionWindow.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Front/Screens/Missions/MissionSequences.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Widgets/WaitingWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(SettingsWindow, AppliesWhatWasStoredAndWhatIsClicked)
{
    ScreenWorld world;
    // Both values are written before Start, so the expectations that follow show them being
    // applied at launch and not by a click.
    Settings::SetHighQuality(false);
    Settings::SetAudioEnabled(false);
    world.Start();
    EXPECT_EQ(Engine::ShadowDistance(), 40);
    EXPECT_EQ(Engine::DetailBias(), 0.5f);
    EXPECT_NEAR(Engine::RenderScale(), 0.5, 0.01);
    EXPECT_TRUE(Core::Audio()->IsMuted());
    EXPECT_EQ(Engine::Mixer::Current().Volume(), 0);

    world.Open<SettingsWindow>();
    EXPECT_TRUE(world.Shows("SettingsWindow/Sound/Off"));
    // One click flips each row: sound and quality were stored as off and go on, while vibration,
    // on by default, goes off and is stored as 0.
    for (const std::string row : {"Sound", "Vibration", "Quality"})
        world.Click("SettingsWindow/" + row + "/Button");
    EXPECT_TRUE(world.Shows("SettingsWindow/Sound/On"));
    EXPECT_FALSE(Core::Audio()->IsMuted());
    EXPECT_EQ(Engine::Mixer::Current().Volume(), 1);
    EXPECT_EQ(Preferences::GetInt("VibrationEnabled", 1), 0);
    EXPECT_EQ(Engine::ShadowDistance(), 60);
    EXPECT_EQ(Engine::RenderScale(), 1);

    world.Click("SettingsWindow/Quality/Button");
    EXPECT_NEAR(Engine::RenderScale(), 0.5, 0.01);
}

TEST(SettingsWindow, OffersTrafficOnlyWhereThereIsSome)
{
    ScreenWorld world;
    world.Start();
    // The third pass repeats the first to show that the row also disappears again after it has
    // been shown.
    for (const bool hasTraffic : {false, true, false}) {
        SceneObject& roads = SceneObject::Create("Roads");
        if (hasTraffic)
            roads.AddComponent<TrafficController>();
        const auto& frame = *world.Open<SettingsWindow>().frame;
        EXPECT_EQ(world.Shows("SettingsWindow/Traffic"), hasTraffic);
        // The frame shrinks with the missing row: 760 - 608 = 152 units go with it.
        EXPECT_EQ(frame.Size().y, hasTraffic ? 760 : 608);
        world.Press(Key::Escape);
        world.Settle();
        Destroy(&roads);
        // A frame passes after the destruction so that the next pass does not still find the old
        // TrafficController.
        world.RunFrames(1);
    }
}

TEST(LanguageWindow, BringsTheChoiceBackAndChangesIt)
{
    // A stored language that is not offered falls back to English, and the preference is
    // overwritten with the language really in use.
    for (const auto& [stored, active] : {std::pair{"Polish", "Polish"}, {"Klingon", "English"}}) {
        ScreenWorld world;
        Preferences::SetText("ChoosedLanguage", stored);
        world.Start();
        EXPECT_EQ(Core::Localization()->ActiveLanguage()->Name(), active);
        EXPECT_EQ(Preferences::GetText("ChoosedLanguage"), active);

        world.Open<SettingsWindow>();
        world.Click("SettingsWindow/Language/Button");
        EXPECT_EQ(world.Find("LanguageWindow/Rows").Child(0).Name(), "English");
        EXPECT_EQ(world.TextOf("LanguageWindow/German"), "Deutsch");
        world.Click("LanguageWindow/German");
        EXPECT_TRUE(world.Shows("LanguageWindow/German/Chosen"));
        EXPECT_FALSE(world.Shows(std::string("LanguageWindow/") + active + "/Chosen"));
        world.Press(Key::Escape);
        // The settings window was open beneath the list the whole time, so its labels must have
        // changed in place.
        EXPECT_EQ(world.TextOf("SettingsWindow/Sound/Name"), "Ton");
        EXPECT_EQ(Preferences::GetText("ChoosedLanguage"), "German");
    }
}

TEST(QuestionWindow, TellsWhyAVideoDidNotPayAndClosesAlone)
{
    ScreenWorld world;
    world.Start();
    const auto& store = world.Open<StoreWindow>();
    const auto& waiting = world.Window<WaitingWindow>();
    QuixPluginsBinding& binding = *QuixPluginsBinding::Instance();
    world.FindNoVideo();
    binding.ShowVideo(BonusType::video_button_reward);
    world.Settle();
    EXPECT_TRUE(waiting.IsVisible());
    EXPECT_EQ(Clock::TimeScale(), 0);
    // The wait has to end although TimeScale is 0, so its limit cannot be counted in game time.
    EXPECT_TRUE(world.RunUntil([&] { return world.Window<QuestionWindow>().IsVisible(); }, 7));
    world.Settle();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_TRUE(waiting.IsHidden());
    EXPECT_EQ(world.TextOf("QuestionWindow/Message"), "No video at the moment. Please try again.");
    world.Press(Key::Escape);
    EXPECT_TRUE(world.Window<QuestionWindow>().IsHidden());
    EXPECT_TRUE(store.IsVisible());

    binding.ShowVideo(BonusType::video_button_reward);
    // The cancellation comes in the same frame as the request, and the message now gives the
    // player's own reason instead of the missing video.
    binding.VideoWatchingCanceled();
    world.Settle();
    EXPECT_EQ(world.TextOf("QuestionWindow/Message"), "You need to watch whole video");
    world.Press(Key::Return);
    EXPECT_TRUE(world.Window<QuestionWindow>().IsHidden());
}

TEST(RateMeWindow, IsDueAtItsMissionsUntilShownAndNeverAfterARating)
{
    ScreenWorld world;
    world.Start();
    auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
    // The controller is switched off, leaving the mission number to isDueAt.
    missions.SetEnabled(false);
    auto& window = world.Window<RateMeWindow>();
    const auto isDueAt = [&](int mission) {
        missions.SetCurrentMission(mission);
        return window.CanShowRateMeWindow();
    };
    // The order of these calls matters because asking has an effect. Mission 4 alone is not due,
    // but once 3 has been asked about the window stays due, so the same question about 4 then
    // gives true. Only showing the window ends that.
    EXPECT_FALSE(isDueAt(2));
    EXPECT_FALSE(isDueAt(4));
    EXPECT_TRUE(isDueAt(3));
    EXPECT_TRUE(isDueAt(4));
    world.Open<RateMeWindow>();
    EXPECT_EQ(Clock::TimeScale(), 0);
    world.Press(Key::Escape);
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(isDueAt(4));
    EXPECT_FALSE(isDueAt(3)); // As after a race, which passes over the next mission.

    RemoteValue::RemoteConfigFetchedSuccess(
        {{"_GAME_RATE_ME_FIRST_ATTEMPT", "9"}, {"_GAME_RATE_ME_ATTEMPT_INTERVAL", "0"}});
    // An interval of 0 means no further attempts: 14 lies beyond the first attempt at 9 and is
    // still not due.
    EXPECT_FALSE(isDueAt(14));
    RemoteValue::RemoteConfigFetchedSuccess({{"_GAME_RATE_ME_ATTEMPT_INTERVAL", "5"}});
    // Who finds no page has not rated.
    world.ExpectProblem("cannot be opened");
    // With the first attempt at 9 and an interval of 5, the window is due at 9, 14 and 19. At 9
    // the page cannot be opened, so nothing counts as rated and 14 is due. At 14 it opens, which
    // rules out 19.
    for (const auto& [mission, canBeOpened] : {std::pair{9, false}, {14, true}}) {
        EXPECT_TRUE(isDueAt(mission));
        world.Open<RateMeWindow>();
        // The replacement answers for the platform, so no real page opens. It must be in place
        // before R is pressed, since that key asks for the page.
        Engine::Application::OverrideOpenAddress([=](const std::string&) { return canBeOpened; });
        world.Press(Key::Return); // Meant for the page before.
        EXPECT_TRUE(window.IsVisible());
        world.Press(Key::R);
        world.Settle();
    }
    // An empty function takes the replacement away again; it is global to the application and
    // would otherwise outlast this world.
    Engine::Application::OverrideOpenAddress({});
    EXPECT_FALSE(isDueAt(19));
}

TEST(RateMeWindow, LeavesAWindowThatThePlayerHasOpenedInPeace)
{
    ScreenWorld world;
    world.Start();
    auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
    missions.SetEnabled(false);
    missions.SetCurrentMission(3);
    // The busy pass comes first: a window held back there must still be due in the idle pass,
    // where it does appear.
    for (const bool isBusy : {true, false}) {
        MissionSequences::Ins->StartNextMission(0);
        if (isBusy)
            world.Open<SettingsWindow>();
        world.Run(3s);
        EXPECT_EQ(world.Window<RateMeWindow>().IsVisible(), !isBusy);
        world.Press(Key::Escape);
    }
}

TEST(AdBrakeWindow, RunsOutInRealTimeButWaitsForItsVideo)
{
    ScreenWorld world;
    world.Start();
    const int reward = static_cast<int>(UpgradeController::DefaultReward());
    auto& window = world.Window<AdBrakeWindow>();
    QuixPluginsBinding& binding = *QuixPluginsBinding::Instance();
    world.FindNoVideo();
    // A scale other than 1 shows that the window restores what it found: 0.5 becomes 0 while it is
    // open and 0.5 again once the interstitial is closed.
    Clock::SetTimeScale(0.5f);
    window.TryShow();
    world.Settle();
    EXPECT_EQ(Clock::TimeScale(), 0);
    EXPECT_EQ(world.TextOf("AdBrakeWindow/Watch"), Format("Get {0}", 3 * reward + 100));
    world.Click("AdBrakeWindow/Watch");
    // The countdown stands still while a video is being looked for. After the cancellation the
    // window lasts more than 4 seconds but less than 6, so had the count gone on, these 6 seconds
    // would have closed it.
    EXPECT_FALSE(world.RunUntil([&] { return window.IsHidden(); }, 6));
    binding.VideoWatchingCanceled();
    EXPECT_FALSE(world.RunUntil([&] { return window.IsHidden(); }, 4));
    EXPECT_TRUE(world.RunUntil([&] { return window.IsHidden(); }, 2));
    ASSERT_TRUE(Engine::StandInScreen::Current()); // The interstitial in place of the offer.
    // The interstitial cannot be closed at once; the answer is given only after it allows that.
    EXPECT_TRUE(world.RunUntil([] { return Engine::StandInScreen::Current()->MayBeClosed(); }));
    Engine::StandInScreen::Current()->Answer(Engine::StandInAnswer::Closed);
    world.Settle();
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    world.Press(Key::Return);

    Wallet::SetTicketsAmount(2);
    window.TryShow();
    world.Settle();
    world.Press(Key::Return); // Meant for the page before.
    EXPECT_EQ(Wallet::TicketsAmount(), 2);
    world.Press(Key::V);
    // With a ticket in hand no video is needed and the prize comes at once. The bonus had grown by
    // reward / 2 since the first offer, although that one ran out unpaid.
    EXPECT_EQ(Wallet::MoneyAmount(), 3 * reward + 100 + reward / 2);
    EXPECT_EQ(Wallet::TicketsAmount(), 1);
    // Two offers have raised the bonus twice. The division comes first because each step is
    // rounded down: a reward of 201 would add 100 + 100, not 201.
    EXPECT_EQ(AdBrakeWindow::AdBreakRewardBonus(), 100 + reward / 2 * 2);
    EXPECT_FALSE(AdBrakeWindow::IsAdShowing());
}
