/*
 * Tests what the game shows of its own titles when no advertisement can be had: the catalogue of
 * titles, a film for a rewarded video, a picture for an interstitial, and the page of another
 * game. The fixture cuts the network, catches opened addresses in a list and starts the world with
 * remote values from a file. Tests then change that file, work the panel's controls, or raise
 * pause events as if the player had left for the store, and compare the events told with the
 * addresses opened.
 */
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"
#include "Engine/Sound/Mixer.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoConfig.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Config = DisplayAppCrossPromoConfig;
using Title = DisplayAppEnumType;

namespace {

// The whole game on a day without any advertisement; what it would open is written down.
class OwnCrossPromotion : public testing::Test {
protected:
    OwnCrossPromotion()
    {
        Engine::Application::OverrideReachability(Engine::Reachability::None);
        Engine::Application::OverrideOpenAddress([this](const std::string& address) {
            opened.push_back(address);
            return true;
        });
        WriteValues("");
        world.Start();
    }
    ~OwnCrossPromotion() override
    {
        // The address override holds a pointer to this fixture, so it is lifted before the members
        // go.
        Engine::Application::OverrideOpenAddress({});
        Engine::Application::OverrideReachability({});
    }
    void WriteValues(const std::string& values)
    {
        TestFolders::Write(world.folders.content / "Core/RemoteValues.json",
            R"({"CORE_CONFIG_DIFF": "{\"mediationStandIn\": {\"noFillShare\": 1}}",)" + values
                + R"("_GAME_VERSION_ON_STORE": "1.0.0"})");
    }
    // Somebody changes them on the server, and nobody fetches.
    void ChangeValues(const std::string& values)
    {
        bool isTold = false;
        // The subscription comes before the writing, so that the update cannot slip by unheard.
        const Subscription update =
            Core::GetService<Halvern::Firebase::IFirebaseRemoteConfigService>()->RemoteConfigUpdated().Subscribe(
                [&](const auto&...) { isTold = true; });
        WriteValues(values);
        ASSERT_TRUE(world.RunUntil([&] { return isTold; }));
    }
    // Within the next second.
    bool IsAnythingHeard()
    {
        // Records the mixer's output to a file and looks for a sample other than zero. The
        // recording is ended before the file is read, and the game moves on by one second with
        // each call.
        const auto file = world.folders.root / "Heard.wav";
        Engine::Mixer::Current().RecordTo(file);
        world.Run(1s);
        Engine::Mixer::Current().RecordTo("");
        const auto values = Engine::AudioClip::Decode(TestFolders::Read(file)).samples.value().values;
        return std::ranges::any_of(values, [](int value) { return value != 0; });
    }
    static DisplayAppPanel& Panel() { return *DisplayAppPanel::Instance(); }
    void Click(const std::string& control) { world.Click(*Panel().Object().Find("Screen/Safe/" + control)); }

    ScreenWorld world;
    std::vector<std::string> opened;
};

} // namespace

TEST_F(OwnCrossPromotion, TheCatalogueOffersWhatCanBeShownNow)
{
    // An empty campaign is written into the link as empty_campaign. The game itself, NONE and
    // unknown titles have no link.
    EXPECT_EQ(Config::GetCrossPromoUrl("KS_KiteSeason", ""),
        "https://links.thornlake.example/com.thornlake.kiteseason?pid=af_cross_promotion&c=empty_campaign"
        "&af_click_lookback=7d&af_adset=Town&af_siteid=town");
    for (const char* withoutLink : {"TW_Town", "NONE", "", "Elsewhere"})
        EXPECT_EQ(Config::GetCrossPromoUrl(withoutLink, "a"), "") << withoutLink;

    // Blanks and capitals do not matter: this still reads as false and takes the title out of both
    // the list and the lookup.
    ChangeValues(R"("_GAME_CROSSPROMO_AVAILABLE_KS_KiteSeason": " FALSE ",)");
    EXPECT_EQ(Config::AllAvailableInterstitialInfos().size(), 2u);
    EXPECT_FALSE(Config::GetAppSettingsInfo("KS_KiteSeason"));

    // The entry is matched by its AdsetName; the differing AppTypeID does not rename it. The new
    // name replaces the old one, and the film stays available.
    Config::AddAdditionalCrossPromoInfos(
        {{.AdsetName = "TileOrchard", .AppTypeID = "Ignored", .AppName = "Tile Orchard 2"}});
    EXPECT_EQ(Config::GetAppSettingsInfo("TO_TileOrchard")->AppName, "Tile Orchard 2");
    EXPECT_TRUE(Config::GetAppSettingsInfo("TO_TileOrchard")->IsRewardVideoAvailable());
}

TEST_F(OwnCrossPromotion, AFilmStandsInForARewardedVideo)
{
    std::string told;
    const Subscription paid = QuixPluginsBinding::OnVideoWatchedAction().Subscribe([&](BonusType) { told += "paid "; });
    const Subscription click = DisplayAppController::VideoClickEvent().Subscribe([&] { told += "click "; });
    ASSERT_TRUE(QuixPluginsBinding::Instance()->ShowVideo(BonusType::video_button_reward));
    ASSERT_TRUE(world.RunUntil([&] { return Panel().IsShowing(); }, 6));
    // A second film is refused while the first is on the panel.
    EXPECT_FALSE(DisplayAppController::TryShowRewardVideo());
    world.Run(1s);
    EXPECT_TRUE(IsAnythingHeard());
    world.Window<SettingsWindow>().ButtonChangeAudio();
    EXPECT_FALSE(IsAnythingHeard());
    world.Run(10s);
    // Clicks on the title open its link and are told, but neither ends the film nor pays.
    Click("Title");
    Click("Title");
    ASSERT_EQ(opened.size(), 2u);
    EXPECT_NE(opened[0].find("c=rv_no_fill"), std::string::npos) << opened[0];
    // After about 13 seconds the first click on Close changes nothing yet: no pay, and the time
    // still stands. The click two seconds later pays, hides the panel and lets the time run.
    Click("Close");
    EXPECT_EQ(told, "click click ");
    EXPECT_EQ(Clock::TimeScale(), 0);
    world.Run(2s);
    Click("Close");
    EXPECT_EQ(told, "click click paid ");
    EXPECT_FALSE(Panel().IsShowing());
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(OwnCrossPromotion, APictureStandsInForAnInterstitial)
{
    EXPECT_TRUE(DisplayAppController::TryShowInterstitial());
    EXPECT_TRUE(Panel().IsShowing());
    // Too early: the countdown still reads 2, so Escape leaves the picture up and the game halted.
    world.Press(Engine::Key::Escape);
    EXPECT_EQ(Clock::TimeScale(), 0);
    EXPECT_EQ(Panel().closeButtonTxt->text, "2");
    world.Run(2s);
    // The upper 70 pixels lie outside the safe area. The button's upper edge is its middle plus
    // half its scaled height: 60 units at a canvas scale of 1.5 reach 45 pixels up, so the middle
    // would have to stay below 1085.
    Engine::Display::SimulateScreen(Engine::ScreenInfo{.width = 540, .height = 1200, .safeArea = {0, 0, 540, 1130}});
    world.RunFrames(2);
    const Engine::Canvas& canvas = *Panel().Object().GetComponentInChildren<Engine::Canvas>();
    const SceneObject& close = *canvas.Object().Find("Safe/Close");
    EXPECT_LT(ScreenWorld::MiddleOf(close).y + close.GetComponent<LayoutRect>()->Size().y / 2 * canvas.Scale(), 1130);
    Click("Close");
    EXPECT_FALSE(Panel().IsShowing());
    EXPECT_EQ(Clock::TimeScale(), 1);

    EXPECT_TRUE(DisplayAppController::TryShowInterstitial());
    world.Run(3s);
    // Once the countdown is over, Escape closes the picture as the button does.
    world.Press(Engine::Key::Escape);
    EXPECT_FALSE(Panel().IsShowing());

    ChangeValues(R"("_GAME_CROSSPROMO_NOFILL_DISABLED": "true",)");
    EXPECT_FALSE(DisplayAppController::TryShowInterstitial());
}

TEST_F(OwnCrossPromotion, APageCountsWhenThePlayerStaysThere)
{
    std::string told;
    const Subscription seen =
        DisplayAppController::AppDisplayedEvent().Subscribe([&](Title title) { told += "seen " + NameOf(title); });
    const Subscription failed =
        DisplayAppController::AppFailDisplayedIDEvent().Subscribe([&](const std::string& id) { told += "not " + id; });
    struct Case {
        Engine::Reachability network;
        std::chrono::milliseconds away;
        const char* told;
    };
    // With a network, two seconds away are too short and 3.1 seconds count, so the limit lies
    // between them. Without a network even four seconds count as a failure.
    for (const auto& [network, away, expected] : {Case{Engine::Reachability::Carrier, 2s, "not TO_TileOrchard"},
             {Engine::Reachability::Carrier, 3100ms, "seen TO_TileOrchard"},
             {Engine::Reachability::None, 4s, "not TO_TileOrchard"}}) {
        SCOPED_TRACE(away.count());
        told.clear();
        Engine::Application::OverrideReachability(network);
        // NONE is refused outright, and a second title is refused while the first page is still
        // awaited.
        EXPECT_FALSE(DisplayAppController::DisplayAppPage(Title::NONE, "test"));
        EXPECT_TRUE(DisplayAppController::DisplayAppPage(Title::TO_TileOrchard, "test"));
        EXPECT_FALSE(DisplayAppController::DisplayAppPage(Title::KS_KiteSeason, "test"));
        // Four seconds in the game before the pause do not spoil the second case, so the stay is
        // measured from the pause and not from the request.
        world.Run(4s);
        ApplicationPauseHelper::ApplicationPausedEvent().Raise(true);
        world.Run(away);
        ApplicationPauseHelper::ApplicationPausedEvent().Raise(false);
        EXPECT_EQ(told, expected);
    }
    // One address for each of the three cases; the refused requests opened nothing.
    EXPECT_EQ(opened.size(), 3u);
}

TEST_F(OwnCrossPromotion, APageThatNeverComesGivesWayToTheNext)
{
    std::string told;
    const Subscription failed =
        DisplayAppController::AppFailDisplayedEvent().Subscribe([&](Title title) { told += "not " + NameOf(title); });
    // Holds the place for a page that is not followed by a pause. After two seconds another title
    // is still refused; after four it is accepted, and the first has been told as failed.
    EXPECT_TRUE(DisplayAppController::DisplayAppPage(Title::TO_TileOrchard, "test"));
    world.Run(2s);
    EXPECT_FALSE(DisplayAppController::DisplayAppPage(Title::KS_KiteSeason, "test"));
    world.Run(2s); // The game has kept the focus all the time.
    EXPECT_TRUE(DisplayAppController::DisplayAppPage(Title::KS_KiteSeason, "test"));
    EXPECT_EQ(told, "not TO_TileOrchard");
    EXPECT_EQ(opened.size(), 2u);
}

TEST_F(OwnCrossPromotion, WithoutALinkTheStoreIsOpened)
{
    // Taking the title out of the catalogue leaves it without a link, so the store's address is
    // used, with the game's identifier in place of both marks.
    ChangeValues(R"("_GAME_CROSSPROMO_AVAILABLE_KS_KiteSeason": "False",
        "DISPLAY_APP_PAGE_URL": "https://store.example/%@?again=%@",)");
    EXPECT_TRUE(DisplayAppController::DisplayAppPage(Title::KS_KiteSeason, "test"));
    EXPECT_EQ(opened.at(0), "https://store.example/com.thornlake.kiteseason?again=com.thornlake.kiteseason");
}
