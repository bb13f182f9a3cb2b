#include "CrossPromoRun.h"

#include "CrossPromo/AdvertisementsProvider/CrossPromoProviders.h"
#include "CrossPromo/StandIns/CreativePage.h"
#include "CrossPromo/WebViews/Banner.h"
#include "CrossPromo/WebViews/FullscreenAd.h"
#include "CrossPromo/WebViews/MoreGames.h"
#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/StandIns/StandInScreen.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using namespace std::chrono_literals;
using Engine::StandInAnswer;
using Engine::StandInScreen;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The games that come with the game, and the stand-in of the plug-in that shows their pages.
struct WebView : CrossPromoRun {
    Service& StartPackaged()
    {
        serverAddress = "packaged:CrossPromo";
        return Start("", R"("queryForMoreGames":true,)");
    }
    // Clears the list but keeps earlier subscriptions, so an ad listened to before goes on writing
    // into the same list. Listening twice to one ad would note its events twice.
    void Listen(IAd& ad)
    {
        events.clear();
        ad.Shown().Subscribe(subscriptions, [this] { events.emplace_back("shown"); });
        ad.ShowFailed().Subscribe(subscriptions, [this] { events.emplace_back("failed"); });
        ad.Clicked().Subscribe(subscriptions, [this] { events.emplace_back("clicked"); });
        ad.Hidden().Subscribe(subscriptions, [this] { events.emplace_back("hidden"); });
    }
    // A failed ASSERT in a helper leaves just the helper, and the test goes on. The three frames
    // let the events caused by the answer arrive.
    void Answer(int button)
    {
        ASSERT_TRUE(StandInScreen::Current());
        StandInScreen::Current()->Answer(button);
        world.RunFrames(3);
    }

    std::vector<std::string> events;
    // Declared after "events" and therefore destroyed before it, so no subscriber can write into a
    // list that is gone.
    Engine::Subscriptions subscriptions;
};

// A plug-in's class that shows nothing: the test sends its events.
struct SilentPlugin {
    // Has to be created before the ad is shown, since it takes the place of the class with that
    // name. The methods it registers point to this object, so it must live as long as they may be
    // called.
    explicit SilentPlugin(const std::string& name, const std::string& showMethod)
    {
        using namespace Engine::Bridge;
        Provide(std::make_shared<Object>("com.thornlake.crosspromotion." + name,
            std::map<std::string, Object::Method>{{"SetAdEventListener",
                                                      [this](Arguments arguments) {
                                                          listener = ToObject(Argument(arguments, 0));
                                                          return Value();
                                                      }},
                {showMethod, [this](Arguments arguments) {
                     // Remembered from the latest show, so that Tell can speak for the ad on
                     // display. The second argument is of no use to the tests.
                     adId = ToText(Argument(arguments, 0));
                     contents = ToText(Argument(arguments, 2));
                     return Value();
                 }}}));
    }
    // Needs a listener, which exists once the game side has called SetAdEventListener; a test
    // calls Show first. Without otherAdId, the event is sent for the ad shown last.
    void Tell(const std::string& eventId, const std::string& data, const std::string& otherAdId = {}) const
    {
        listener->Call("OnAdEventReceived", otherAdId.empty() ? adId : otherAdId, eventId, data);
    }

    std::shared_ptr<Engine::Bridge::Object> listener;
    std::string adId;
    std::string contents;
};

} // namespace

TEST_F(WebView, CoversTheGameAndPaysWhoStays)
{
    Service& service = StartPackaged();
    // The first round closes the ad early and earns nothing; the second stays for ten seconds and
    // is paid. Both click the ad, so a click alone brings no reward.
    for (const bool stays : {false, true}) {
        const auto ad = service.GetAd<Rewarded>();
        ASSERT_TRUE(ad);
        Listen(*ad);
        std::vector<bool> results;
        ad->HiddenWithResult().Subscribe(subscriptions, [&](bool isEarned) { results.push_back(isEarned); });
        ad->Show();
        world.RunFrames(3);
        EXPECT_THAT(events, ElementsAre("shown"));
        EXPECT_TRUE(service.IsFullscreenAdCurrentlyDisplayed());
        EXPECT_EQ(StandInScreen::Current()->Request().title, stays ? "Lantern Harbour" : "Kite Season");

        // The tap brings up a screen for the store page, and the next answer is given to that one.
        // After it the ad is in front again, which is why the third answer closes the ad.
        Answer(0);
        EXPECT_THAT(StandInScreen::Current()->Request().text, HasSubstr("play.google.com"));
        Answer(0);
        EXPECT_THAT(events, ElementsAre("shown", "clicked"));
        if (stays)
            world.Run(10s);
        Answer(StandInAnswer::Closed);
        EXPECT_THAT(events, ElementsAre("shown", "clicked", "hidden"));
        EXPECT_THAT(results, ElementsAre(stays));
        EXPECT_EQ(ad->GrantReward(), stays);
        EXPECT_FALSE(StandInScreen::Current() || service.IsFullscreenAdCurrentlyDisplayed());
        // A rewarded ad can be shown once. Another show needs a new ad from the service.
        EXPECT_ANY_THROW(ad->Show()) << "It is over.";
    }
}

TEST_F(WebView, TellsOfEachGameOnAPage)
{
    Service& service = StartPackaged();
    const SilentPlugin plugin("WebViewInterstitial", "ShowInterstitial");
    const auto ad = service.GetAd<Interstitial>();
    Listen(*ad);
    ad->Show();
    // The contents pair texts of the page with what replaces them: asset places become file
    // addresses, and the call that pauses the film becomes an empty line.
    EXPECT_THAT(plugin.contents, HasSubstr(R"("$asset_path_0$":"file:///)"));
    EXPECT_THAT(plugin.contents, HasSubstr(R"("document.getElementById('main_video').pause();":"\n")"));

    for (const char* path : {"/seen-a", "/seen-b", "/tapped"})
        Serve(path, {});
    // One event reports two games with their own links, and the links of both have to be called.
    plugin.Tell("impression",
        R"({"data":[{"links":[")" + server.Address("/seen-a") + R"("]},{"links":[")" + server.Address("/seen-b")
            + R"("]}]})");
    plugin.Tell("click", R"({"platformId":"com.a","links":[")" + server.Address("/tapped") + R"("]})");
    RunUntil([&] { return !events.empty() && Count("/seen-a") == 1 && Count("/seen-b") == 1; });
    // The impression raises no event for the game, so the click is all that is heard.
    EXPECT_THAT(events, ElementsAre("clicked"));
    EXPECT_EQ(Count("/tapped"), 1);
    EXPECT_TRUE(ad->DisplayedAdInfo()->AlreadyClickedSplit().contains("com.a"));
    // A click that names no game is still passed on and its link is called.
    plugin.Tell("click", R"({"links":[")" + server.Address("/tapped") + R"("]})");
    RunUntil([&] { return events.size() == 2; });
    EXPECT_EQ(Count("/tapped"), 2);

    events.clear();
    // Broken JSON in two events and an event that nobody knows. TakeProblems empties the list, so
    // the count of one holds for each event by itself.
    for (const auto& [event, data] : std::vector<std::pair<std::string, std::string>>{
             {"click", "{broken"}, {"impression", "[1"}, {"nonsense", ""}}) {
        plugin.Tell(event, data);
        world.RunFrames(2);
        EXPECT_EQ(world.TakeProblems().size(), 1) << event;
    }
    // An event for an unknown id is logged and dropped; the ad on display hears nothing of it, as
    // the list below shows.
    plugin.Tell("hidden", "", "unknown");
    world.RunFrames(2);
    EXPECT_TRUE(world.HasLogged("Received a 'hidden' event for interstitial which is no longer available."));
    // Elsewhere the data of a successful show is "true". Anything like this "yes" counts as a
    // failure and must also end the state of a fullscreen ad being displayed.
    plugin.Tell("shown", "yes");
    world.RunFrames(2);
    EXPECT_THAT(events, ElementsAre("failed"));
    EXPECT_FALSE(service.IsFullscreenAdCurrentlyDisplayed());
}

TEST_F(WebView, FailsWhenThePlugInThrows)
{
    Service& service = StartPackaged();
    // The classes exist but have no methods, so the first call into them fails. The ad must turn
    // this into "failed" instead of letting it through to the game.
    for (const char* name : {"WebViewInterstitial", "WebViewRewarded", "WebViewBanner", "WebViewMoreGames"})
        Engine::Bridge::Provide(
            std::make_shared<Engine::Bridge::Object>(std::string("com.thornlake.crosspromotion.") + name,
                std::map<std::string, Engine::Bridge::Object::Method>()));
    for (const AdUnit adUnit : {AdUnit::Interstitial, AdUnit::Rewarded, AdUnit::Banner, AdUnit::MoreGames}) {
        const auto ad = service.GetAd(adUnit);
        ASSERT_TRUE(ad);
        Listen(*ad);
        ad->Show();
        EXPECT_THAT(events, ElementsAre("failed"));
        EXPECT_FALSE(world.TakeProblems().empty());
    }
}

TEST_F(WebView, FailsWhenThePlugInSaysNothing)
{
    Service& service = StartPackaged();
    const SilentPlugin rewarded("WebViewRewarded", "ShowRewarded");
    const SilentPlugin moreGames("WebViewMoreGames", "ShowMoreGames");
    for (const AdUnit adUnit : {AdUnit::Rewarded, AdUnit::MoreGames}) {
        const auto ad = service.GetAd(adUnit);
        Listen(*ad);
        ad->Show();
        // Longer than the wait for the plug-in's first word. No event comes in, so the failure can
        // come from that time limit alone.
        world.Run(11s);
        EXPECT_THAT(events, ElementsAre("failed"));
        EXPECT_EQ(world.TakeProblems().size(), 1);
    }
    // No new Listen here: the subscription from the loop is still in force and "failed" is still
    // in the list. That "shown" joins it means the service gave out the same ad again.
    service.GetAd(AdUnit::MoreGames)->Show();
    moreGames.Tell("shown", "true");
    world.Run(11s);
    EXPECT_THAT(events, ElementsAre("failed", "shown")) << "It works again.";
}

TEST_F(WebView, ShowsMoreGamesAgainWhateverThePlugInHasSaidTwice)
{
    const SilentPlugin plugin("WebViewMoreGames", "ShowMoreGames");
    // This ad belongs to services that the next line replaces. It must still be able to show and
    // to report its end.
    const auto old = StartPackaged().GetAd<MoreGames>();
    Service& service = StartPackaged();
    Listen(*old);
    old->Show();
    plugin.Tell("shown", "true");
    plugin.Tell("hidden", "");
    EXPECT_THAT(events, ElementsAre("shown", "hidden"));

    // What is awaited of one show says nothing about the next.
    for (const bool isClosedAtOnce : {true, false}) {
        const auto next = service.GetAd<MoreGames>();
        Listen(*next);
        next->Show();
        if (isClosedAtOnce)
            plugin.Tell("hidden", "");
        world.Run(6s);
        EXPECT_EQ(events.size(), isClosedAtOnce);
    }
    // The end is reported twice and must be heard once.
    plugin.Tell("hidden", "");
    plugin.Tell("hidden", "");
    EXPECT_THAT(events, ElementsAre("hidden"));

    // While the page is being fetched.
    dynamic_cast<IMoreGamesController&>(service.GetAdUnitController(AdUnit::MoreGames))
        .SetMoreGamesData("http://127.0.0.1:1/page", {});
    const auto last = service.GetAd<MoreGames>();
    Listen(*last);
    last->Show();
    plugin.Tell("hidden", "");
    // Time for the fetch to fail after the page was already closed. A "failed" after "hidden"
    // would be wrong for a show that is over.
    world.Run(6s);
    EXPECT_THAT(events, ElementsAre("hidden"));
    // The address that nobody answers may leave problems in the log, which are not the point here.
    world.TakeProblems();
}

TEST_F(WebView, AsksNobodyAboutAnAdThatIsOlderThanTheServices)
{
    const SilentPlugin plugin("WebViewInterstitial", "ShowInterstitial");
    StartPackaged().GetAd<Interstitial>()->Show();
    plugin.Tell("shown", "true");
    world.RunFrames(2);
    // Replaces the services while their interstitial is still on display. The new ones have never
    // given out that ad, so its end must not disturb them.
    const Service& service = StartPackaged();
    plugin.Tell("hidden", "false"); // Nothing is logged as a problem.
    world.RunFrames(2);
    EXPECT_FALSE(service.IsFullscreenAdCurrentlyDisplayed());
}

TEST_F(WebView, NeedsNoFilmForAPageOfSeveralGames)
{
    Service& service = Start(R"("prepareQueuesOnInit":false,)");
    Serve("/page", {.body = "page"});
    // The entry has a page and no film. The ads are set by hand, which is why the service was told
    // not to prepare its queues.
    service.GetAdUnitController(AdUnit::Interstitial)
        .SetWaterfallsData({{.internalId = "both",
            .targetPlacement = "default",
            .contents = {{.HtmlAsset = Asset{.RemoteUri = server.Address("/page")}}}}});
    RunUntil([&] { return service.IsAdAvailable<Interstitial>(); });
    EXPECT_TRUE(service.GetAd<Interstitial>());
}

TEST_F(WebView, StandsBesideTheGameAsABanner)
{
    Service& service = StartPackaged();
    const auto banner = service.GetAd<Banner>();
    ASSERT_TRUE(banner);
    Listen(*banner);
    banner->Show();
    world.RunFrames(3);
    EXPECT_THAT(events, ElementsAre("shown"));
    EXPECT_FALSE(StandInScreen::Current()) << "It covers nothing.";
    // Unlike the fullscreen ads, a banner may be shown again after it was hidden, even within the
    // same frame.
    banner->Hide();
    banner->Show();
    world.RunFrames(3);
    EXPECT_THAT(events, ElementsAre("shown", "hidden", "shown"));

    // Showing another banner takes the place of the first, which is then finished: its Show throws
    // from now on.
    const auto next = service.GetAd<Banner>();
    next->Show();
    world.RunFrames(3);
    EXPECT_TRUE(world.HasLogged("You've shown another banner w/o properly destroying previous banner."));
    EXPECT_ANY_THROW(banner->Show());

    // While a fullscreen ad is up, a banner fails to show and does not wait for its turn.
    service.GetAd<Interstitial>()->Show();
    world.RunFrames(3);
    Listen(*next);
    next->Show();
    EXPECT_THAT(events, ElementsAre("failed"));
    EXPECT_TRUE(world.HasLogged("Cannot show a banner over the fullscreen ad."));
}

TEST_F(WebView, LeavesFilmsOutOfBanners)
{
    Service& service = Start(R"("prepareQueuesOnInit":false,)");
    // Offers each file both as page and as film, so nothing but the ending of its name tells a
    // film from a picture.
    const auto entry = [&](const std::string& game, const std::vector<std::string>& files) {
        WaterfallEntry made{.internalId = game, .targetPlacement = "default"};
        for (const std::string& file : files) {
            Serve("/" + file, {.body = file});
            made.contents.push_back({.HtmlAsset = Asset{.RemoteUri = server.Address("/" + file)},
                .VideoAsset = Asset{.RemoteUri = server.Address("/" + file)}});
        }
        return made;
    };
    IAdUnitController& controller = service.GetAdUnitController(AdUnit::Banner);
    // "film" has nothing but a film and drops out as a banner. "both" is left with c.png and
    // becomes the ad. The films must not even be downloaded, as the count of requests shows.
    controller.SetWaterfallsData({entry("film", {"a.mp4"}), entry("both", {"b.mp4", "c.png"})});
    RunUntil([&] { return service.IsAdAvailable<Banner>(); });
    EXPECT_EQ(service.GetAd<Banner>()->DisplayedAdInfo()->PromotedAppId(), "both");
    EXPECT_EQ(Count("/a.mp4") + Count("/b.mp4"), 0);
}

TEST_F(WebView, LeavesInstalledGamesOutOfAPage)
{
    const auto page = folders.root / "page.html";
    // One id is the beginning of the other. Comparing whole ids leaves out com.kites and keeps
    // com.kite; a search for the text alone would lose both. The space after the comma in the list
    // must not matter either.
    TestFolders::Write(page, R"(<a data-game="com.kite">Kite</a><a data-game="com.kites">Kites</a>)");
    const CreativePage seen = ReadCreativePage(page, R"({"$whitelist_0$":"com.a, com.kites"})");
    ASSERT_EQ(seen.games.size(), 1);
    EXPECT_EQ(seen.games.front().name, "Kite");
}

TEST_F(WebView, ListsMoreGames)
{
    Service& service = StartPackaged();
    // Has to be filtered before the page is shown, as the buttons are checked right after it. The
    // packaged catalogue then leaves two games.
    service.AdFilter->AddToFilter({.bundleId = "com.thornlake.tileorchard", .numericId = "com.thornlake.tileorchard"});
    const auto ad = service.GetAd<MoreGames>();
    ASSERT_TRUE(ad);
    // The same object is given out until it has been shown and hidden; the check further down
    // expects a new one after that.
    EXPECT_EQ(service.GetAd<MoreGames>(), ad);
    Listen(*ad);
    ad->Show();
    world.RunFrames(3);
    EXPECT_THAT(StandInScreen::Current()->Request().buttons, ElementsAre("Kite Season", "Lantern Harbour"));
    // Button 1 is the second in the list, so the store page must be that of Lantern Harbour.
    Answer(1);
    EXPECT_THAT(StandInScreen::Current()->Request().text, HasSubstr("com.thornlake.lanternharbour"));
    Answer(0);
    Answer(StandInAnswer::Closed);
    EXPECT_THAT(events, ElementsAre("shown", "clicked", "hidden"));
    EXPECT_TRUE(world.HasLogged("OnHidden isTemporaryHide=False."));
    EXPECT_NE(service.GetAd<MoreGames>(), ad);

    // Nobody listens there.
    dynamic_cast<IMoreGamesController&>(service.GetAdUnitController(AdUnit::MoreGames))
        .SetMoreGamesData("http://127.0.0.1:1/page", {});
    const auto unreachable = service.GetAd<MoreGames>();
    Listen(*unreachable);
    unreachable->Show();
    RunUntil([&] { return !events.empty(); });
    EXPECT_THAT(events, ElementsAre("failed"));
    EXPECT_EQ(world.TakeProblems().size(), 1);
}

namespace {

using namespace Halvern::Advertisements;
using namespace CrossPromoProvider;

// Without the module that serves advertisements, their configuration misses its selector.
struct Provider : WebView {
    Provider() { world.ExpectProblem("Could not find default selector type"); }
};

} // namespace

TEST_F(Provider, ServesTheAdvertisementsService)
{
    serverAddress = "packaged:CrossPromo";
    Start(R"("prepareQueuesOnInit":false,)");
    CrossPromoRewardedProvider provider;
    std::vector<AdState> states;
    provider.StateChanged().Subscribe(subscriptions, [&](AdState state) { states.push_back(state); });
    provider.Prepare("default");
    // Preparing twice in a row must be harmless and still end in Ready.
    provider.Prepare("default");
    RunUntil([&] { return provider.State() == AdState::Ready; });
    provider.AddTrackingParameter("af_sub3", "pattern");
    // Prepared for one placement and shown for another. The ad shown is then that of "offline",
    // and the provider says so until the show is over.
    provider.Show("offline");
    EXPECT_TRUE(provider.IsOfflineFill());
    // The reward needs this time on display. The click comes afterwards, so the result has to keep
    // both.
    world.Run(10s);
    Answer(0);
    Answer(0);
    Answer(StandInAnswer::Closed);
    // Just the last four states are compared, since the ones from preparing come before them.
    EXPECT_THAT(std::vector(states.end() - 4, states.end()),
        ElementsAre(AdState::WillShow, AdState::Showing, AdState::Clicked, AdState::Finished));
    EXPECT_TRUE(provider.CurrentResult()->WasSuccess() && provider.CurrentResult()->WasRewarded());
    EXPECT_TRUE(provider.CurrentResult()->WasClicked());
    EXPECT_FALSE(provider.IsOfflineFill());
}

TEST_F(Provider, WaitsForAnAdUntilTheUnitStops)
{
    Start();
    world.ExpectProblem("");
    CrossPromoBannerProvider provider;
    // Nothing is prepared and no queue arrives: Show fails at once, while Prepare below goes on
    // waiting.
    provider.Show("default");
    EXPECT_EQ(provider.State(), AdState::ShowFailed);
    provider.Prepare("default");
    world.Run(2s);
    EXPECT_EQ(provider.State(), AdState::Preparing);
    provider.Deinitialize();
    world.Run(1s);
    // Stopping ends the wait without a verdict, so the state stays where it was.
    EXPECT_EQ(provider.State(), AdState::Preparing);
}

TEST_F(Provider, IsReadyAgainOnceTheNetworkIsBack)
{
    Service& service = Start(R"("prepareQueuesOnInit":false,)");
    Serve("/page", {.body = "page"});
    const auto entry = [&](const char* placement, const char* file) {
        return WaterfallEntry{.internalId = placement,
            .targetPlacement = placement,
            .contents = {{.HtmlAsset = Asset{.RemoteUri = server.Address(file)}}}};
    };
    // The server has no "/missing", so "offline" never gets an ad. Without a network there is
    // nothing to fall back on, and the provider has to wait.
    service.GetAdUnitController(AdUnit::Interstitial)
        .SetWaterfallsData({entry("default", "/page"), entry("offline", "/missing")});
    CrossPromoInterstitialProvider provider;
    provider.Prepare("default");
    RunUntil([&] { return provider.State() == AdState::Ready; });
    Engine::Application::OverrideReachability(Engine::Reachability::None);
    // Being ready does not outlast the connection: preparing again goes back to waiting, though
    // the page was fetched before.
    provider.Prepare("default");
    world.Run(2s);
    EXPECT_EQ(provider.State(), AdState::Preparing);
    Engine::Application::OverrideReachability(Engine::Reachability::LocalNetwork);
    RunUntil([&] { return provider.State() == AdState::Ready; });
    world.ExpectProblem(""); // The server has no queues.
}

TEST_F(Provider, CountsAnImpressionWithoutAPlacement)
{
    Service& service = Start(R"("prepareQueuesOnInit":false,)");
    Serve("/page", {.body = "page"});
    Serve("/seen", {});
    service.GetAdUnitController(AdUnit::Interstitial)
        .SetWaterfallsData({{.internalId = "kites",
            .targetPlacement = "default",
            .contents = {{.HtmlAsset = Asset{.RemoteUri = server.Address("/page")}}},
            .impressionUrls = {server.Address("/seen")}}});
    CrossPromoInterstitialProvider provider;
    // The ad belongs to "default". A provider that is given no placement must still find it, and
    // its impression must still be sent.
    provider.Prepare("");
    RunUntil([&] { return provider.State() == AdState::Ready; });
    provider.Show("");
    RunUntil([&] { return Count("/seen") == 1; });
    world.ExpectProblem("404"); // The server has no queues.
}

TEST_F(Provider, LeavesNoBannerWhenTheServicesStop)
{
    StartPackaged();
    CrossPromoBannerProvider provider;
    provider.Show("default");
    world.RunFrames(3);
    // A banner does not cover the game and so is not the current screen; it has to be looked for
    // among the objects of the scene.
    EXPECT_EQ(Engine::Scenes::FindAll<StandInScreen>().size(), 1);
    provider.Deinitialize();
    world.RunFrames(3);
    EXPECT_EQ(Engine::Scenes::FindAll<StandInScreen>().size(), 0);
}

TEST_F(Provider, HidesABannerThatWasUnwantedBeforeItAppeared)
{
    StartPackaged();
    CrossPromoBannerProvider provider;
    provider.Prepare("default");
    provider.Show("default");
    // The state changes before a frame has run, so Hide below comes before the plug-in could put
    // up the banner.
    EXPECT_EQ(provider.State(), AdState::Showing);
    provider.Hide();
    // Enough frames for the late banner to appear if hiding had been forgotten by then.
    world.RunFrames(5);
    EXPECT_EQ(provider.State(), AdState::Finished);
    provider.Show("default");
    provider.Show("default"); // Another turn, without a warning.
    world.RunFrames(5);
    EXPECT_EQ(provider.State(), AdState::Showing);
    provider.Destroy();
    EXPECT_EQ(provider.State(), AdState::Finished); // Otherwise its unit would take no other show.
}
