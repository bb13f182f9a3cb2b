/*
 * Checks what a click or an impression does outside the game: which tracking addresses are called,
 * how often, and what is opened for the player in the end. The fixture puts recorders in place of
 * the browser and of the Android store class, and Click returns what they noted for one click. A
 * click first follows its tracking addresses on the test server and then opens the best target it
 * has found. Calls that failed are kept by the service and repeated later, so several tests change
 * the server's answer between two clicks.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/Android/TrackingEventsAndroid.h"
#include "CrossPromo/Queues/AdData.h"
#include "CrossPromo/Targets/ClickTarget.h"
#include "CrossPromo/Tracking/DisplayedAdInfo.h"
#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Notes in "opened", in order, what would leave the game. Addresses for the browser begin with
// "web", calls to the store class with "Open", "Link" or "Start", followed by up to two arguments.
struct CrossPromoTracking : CrossPromoRun {
    CrossPromoTracking()
    {
        Engine::Application::OverrideOpenAddress([this](const std::string& address) {
            opened.push_back("web " + address);
            return true;
        });
        const auto note = [this](const char* method) {
            return [this, method](Engine::Bridge::Arguments arguments) {
                std::string call = method;
                // The minimum matters for calls with fewer than two arguments, since first() must
                // not reach past the end of the span.
                for (const auto& argument : arguments.first(std::min<std::size_t>(arguments.size(), 2)))
                    call += " " + Engine::Bridge::ToText(argument);
                opened.push_back(call);
                return Engine::Bridge::Value();
            };
        };
        Engine::Bridge::Provide(std::make_shared<Engine::Bridge::Object>("com.thornlake.crosspromotion.Store",
            std::map<std::string, Engine::Bridge::Object::Method>{
                {"Open", note("Open")}, {"OpenDeeplinkWithIntent", note("Link")}, {"OpenAppDirectly", note("Start")}}));
    }
    // The override holds a pointer to this fixture, so it has to go before the fixture does.
    ~CrossPromoTracking() override { Engine::Application::OverrideOpenAddress({}); }

    // The ad is taken by value. What the click changes in a plain field of its copy does not reach
    // the caller, so a test that needs alreadyClicked sets it itself.
    std::vector<std::string> Click(DisplayedAdInfo info)
    {
        opened.clear();
        EXPECT_TRUE(
            Finish(service.ExecuteClickAsync(AdUnit::Rewarded, std::make_shared<DisplayedAdInfo>(std::move(info)))));
        return opened;
    }
    void Redirect(const std::string& path, const std::string& to, int status = 302)
    {
        Serve(path, {.status = status, .headers = {"Location: " + to}});
    }

    std::vector<std::string> opened;
    Service& service = Start(R"("prepareQueuesOnInit":false,"deeplinkSchemes":["kites"],)");
};

using LongCrossPromoTracking = CrossPromoTracking;

DisplayedAdInfo Kites()
{
    DisplayedAdInfo info;
    info.bundleId = "com.kites";
    info.vendorBundleId = "com.android.vending";
    info.utmSource = "town";
    return info;
}

const std::string StorePage = "https://play.google.com/store/apps/details?id=com.kites";

} // namespace

TEST_F(CrossPromoTracking, FillsInAddresses)
{
    WaterfallEntry entry{.contents = {{.VideoAsset = Asset{.RemoteUri = "v",
                                           .AssetInfo = AssetInfo{.assetId = "A1", .originalName = "clip 1.mp4"}}}},
        .impressionUrls = {"http://a/?id={GAID}&os={OS_VERSION}&{NONE}"},
        .clickUrls = {"http://a/?cid={CAMPAIGN_ID}&name={CREATIVE_NAME}", "", "http://a/{CAMPAIGN_ID}"},
        .campaignId = "42",
        .creativeName = "Wind & sun"};
    const auto info = DisplayedAdInfo::FromAdData(AdData::FromWaterfallEntry(entry), "default");
    // The empty address is dropped. The last one has no query, so its placeholder stays as written
    // and a "?" is put in front of the added parameters. "Wind & sun" is escaped to
    // Wind%20%26%20sun, as a bare "&" would start a new parameter.
    EXPECT_THAT(info.Clicks(),
        ElementsAre("http://a/?cid=42&name=Wind%20%26%20sun&af_ad_id=A1&af_ad=clip%201.mp4",
            "http://a/{CAMPAIGN_ID}?&af_ad_id=A1&af_ad=clip%201.mp4"));
    // Copies share their tracking events: a parameter added through the copy shows in the
    // original's addresses. Adding the same name again replaces the value, so y remains and x is
    // gone.
    const auto copy = info;
    copy.TrackingEvents()->AddParameter("af_sub3", "x");
    copy.TrackingEvents()->AddParameter("af_sub3", "y");
    EXPECT_THAT(info.Impressions(),
        ElementsAre("http://a/?id=00000000-0000-0000-0000-000000000000&os=Linux&{NONE}&af_ad_id=A1&af_ad=clip%201.mp4"
                    "&af_sub3=y"));
    // The system's name is taken out and the text ends before the slash, which leaves " 13". A
    // slash at the very beginning is kept.
    EXPECT_EQ(TrackingEventsAndroid::SanitizeOS("AndroidOS 13/API-33"), " 13");
    EXPECT_EQ(TrackingEventsAndroid::SanitizeOS("/AndroidOS"), "/");
}

TEST_F(CrossPromoTracking, OpensThePromotedGameByTheFirstWayThereIs)
{
    Redirect("/click", server.Address("/on"));
    Redirect("/on", StorePage, 301);
    // The steps below build on one another: each way added to the ad goes before those it already
    // had, so the assignments cannot be reordered.
    auto info = Kites();
    EXPECT_THAT(Click(info), ElementsAre("Open com.android.vending " + StorePage + "&utm_source=town"));
    info.isInstalled = true;
    EXPECT_THAT(Click(info), ElementsAre("Start com.kites"));
    info.storeUrl = "https://store.example/kites";
    EXPECT_THAT(Click(info), ElementsAre("web " + info.storeUrl));
    // The same address twice means two calls, not one. Both are sent on by way of /on to the store
    // page, and this address found by the tracker wins over storeUrl.
    info.clickTrackingUrls = {server.Address("/click"), server.Address("/click")};
    EXPECT_THAT(Click(info), ElementsAre("Link com.android.vending " + StorePage));
    EXPECT_EQ(Count("/click"), 2);
    // A second click on the same ad must not be counted again. The trackers stay at two calls, and
    // as none of them gives a store address now, storeUrl is used.
    info.alreadyClicked = true;
    EXPECT_THAT(Click(info), ElementsAre("web " + info.storeUrl));
    EXPECT_EQ(Count("/click"), 2);
    info.directClickLink = "http://direct.example";
    EXPECT_THAT(Click(info), ElementsAre("web http://direct.example"));
    info.deeplink = "kites://level/3";
    EXPECT_THAT(Click(info), ElementsAre("web kites://level/3"));

    // Neither scheme is allowed for an ad. Both of the preferred ways are passed over and the
    // click still ends at storeUrl.
    info.deeplink = "file:///etc/passwd";
    info.directClickLink = "javascript:steal()";
    EXPECT_THAT(Click(info), ElementsAre("web " + info.storeUrl));
    world.ExpectProblem("An ad may not open this address");
}

TEST_F(CrossPromoTracking, FollowsAClickOnlySoFar)
{
    Redirect("/round", server.Address("/round"));
    Redirect("/out", "ftp://files.example");
    Serve("/gone", {.status = 410});
    auto info = Kites();
    // One tracker that leads back to itself, one that leaves the web and one that is gone. None
    // finds the store, yet the player must still see one page opened.
    info.clickTrackingUrls = {server.Address("/round"), server.Address("/out"), server.Address("/gone")};
    EXPECT_EQ(Click(info).size(), 1);
    // The limit is 20 redirects. The bound lies a little above it, so it catches an endless round
    // without fixing the exact number of requests.
    EXPECT_LT(Count("/round"), 30);
    for (const char* problem : {"sent on 20 times", "no web page", "response code 410"})
        world.ExpectProblem(problem);
}

TEST_F(LongCrossPromoTracking, FindsTheStoreByASlowTrackerAndPastASilentOne)
{
    Serve("/silent", {.body = "silent", .breaksOffAfter = 1, .fallsSilent = true});
    Serve("/seen", {});
    // The body has 11 characters, so with 70 ms before each byte it alone takes at least 770 ms.
    // The click has to wait for this redirect although the other trackers have long answered.
    Serve("/store",
        {.status = 302,
            .body = "in a moment",
            .headers = {"Location: " + StorePage},
            .pauseBeforeEachByte = std::chrono::milliseconds(70)});
    auto info = Kites();
    info.clickTrackingUrls.assign(20, server.Address("/seen"));
    info.clickTrackingUrls.front() = server.Address("/store");
    EXPECT_THAT(Click(info), ElementsAre("Link com.android.vending " + StorePage));
    // Now the silent tracker comes first and the one that knows the store last. Waiting for the
    // addresses strictly one after the other would be held up at the first.
    info.clickTrackingUrls.front() = server.Address("/silent");
    info.clickTrackingUrls.back() = server.Address("/store");
    EXPECT_THAT(Click(info), ElementsAre("Link com.android.vending " + StorePage));
}

TEST_F(CrossPromoTracking, CallsAgainWhatCouldNotBeReached)
{
    Serve("/seen", {});
    ServeQueue(Item("kites"));
    Serve("/lost", {.body = "lost", .breaksOffAfter = 1});
    auto info = Kites();
    info.clickTrackingUrls = {server.Address("/lost")};
    Click(info);
    // The broken call is not repeated within the same click. It is kept, and the test expects it
    // again after a later click.
    EXPECT_EQ(Count("/lost"), 1);
    info.clickTrackingUrls = {server.Address("/seen")};
    Click(info);
    RunUntil([&] { return Count("/lost") == 2; });

    Serve("/stuck", {.body = "stuck", .breaksOffAfter = 1});
    info.clickTrackingUrls = {server.Address("/stuck")};
    Click(info);
    // Changed between the first call and its repetition: the first breaks off and is kept, the
    // second hangs, so that the service can be stopped in the middle of it.
    Serve("/stuck", {.body = "stuck", .breaksOffAfter = 1, .fallsSilent = true});
    info.clickTrackingUrls = {server.Address("/seen")};
    Click(info);
    RunUntil([&] { return Count("/stuck") == 2; });
    Start(); // Stops the service while that call is under way.
    world.Run(std::chrono::seconds(1));
}

TEST_F(CrossPromoTracking, TellsNobodyOfAnIdentifierThatWasTakenBack)
{
    // Two kinds of failure, an error status and a broken connection. Both leave a call waiting to
    // be repeated with the identifier in its address.
    Serve("/impression", {.status = 500});
    Serve("/click", {.body = "lost", .breaksOffAfter = 1});
    Serve("/seen", {});
    service.CachedAdvertisingId = "device-7";
    const auto info = std::make_shared<DisplayedAdInfo>(Kites());
    service.ExecuteImpression(info, {server.Address("/impression?id=device-7")}, false);
    info->clickTrackingUrls = {server.Address("/click?id=device-7")};
    Click(*info);
    RunUntil([&] { return Count("/impression") == 2; });

    service.ForgetAdvertisingId();
    info->clickTrackingUrls = {server.Address("/seen")};
    Click(*info);
    // Two more impression calls and one more click call come after the identifier was forgotten.
    // The waiting calls are thus not dropped but sent with another value.
    RunUntil([&] { return Count("/impression") == 4 && Count("/click") == 2; });
    std::map<std::string, std::string> last; // What each was told.
    // Later requests overwrite earlier ones, which leaves the last value for each path:
    // "/click?id=device-7" is kept as "/click" with "device-7". A path without a query is stored
    // under its whole text.
    for (const auto& request : server.Requests())
        last[request.path.substr(0, request.path.find('?'))] = request.path.substr(request.path.find('=') + 1);
    EXPECT_EQ(last["/impression"], CrossPromoService::NoAdvertisingId);
    EXPECT_EQ(last["/click"], CrossPromoService::NoAdvertisingId);
    EXPECT_FALSE(world.HasLogged("device-7"));
    world.ExpectProblem("Impression tracking failed");
}

TEST_F(CrossPromoTracking, GoesToTheWebWhenTheStoreFails)
{
    auto info = Kites();
    info.vendorBundleId = "com.unknown.store";
    info.webUrl = "https://kites.example";
    int clicks = 0;
    const auto heard = ClickTarget::Click().Subscribe([&](const IAdInfo&) { clicks++; });
    EXPECT_THAT(Click(info), ElementsAre("web https://kites.example"));
    // One tap is heard twice here, where the store fails and the web page follows, so a listener
    // cannot take the number of events for the number of taps.
    EXPECT_EQ(clicks, 2);
    world.ExpectProblem("Store no supported! Vendor bundle id: com.unknown.store.");

    opened.clear();
    const auto split = std::make_shared<DisplayedAdInfo>(Kites());
    // The bundle id given with the call goes before the ad's own, while the store and utm_source
    // still come from the ad. This is a click on one game of a page with several.
    EXPECT_TRUE(Finish(service.ExecuteClickAsync(AdUnit::Rewarded, split, "com.other", {})));
    EXPECT_THAT(opened,
        ElementsAre(
            "Open com.android.vending https://play.google.com/store/apps/details?id=com.other&utm_source=town"));
}

TEST_F(CrossPromoTracking, SendsAnImpressionUntilSomebodyHasHeardIt)
{
    Serve("/a", {.status = 500});
    Serve("/b", {});
    auto info = std::make_shared<DisplayedAdInfo>(Kites());
    service.CachedAdvertisingId = "device-7";
    // A failing address, an empty one and one that answers. The empty one is skipped with a
    // problem in the log and does not keep the next from being called.
    service.ExecuteImpression(info, {server.Address("/a?id=device-7"), "", server.Address("/b?id=device-7")}, false);
    RunUntil([&] { return Count("/b") == 1; });
    // One address was heard, which is enough: the failed one is not tried again.
    EXPECT_EQ(Count("/a"), 1);
    info->clickTrackingUrls = {server.Address("/b?id=device-7")};
    Click(*info);
    EXPECT_FALSE(world.HasLogged("device-7"));

    // Nobody has heard it: the patient target goes on.
    service.ExecuteImpression(info, {server.Address("/a")}, false);
    // One of the four calls is left from the first impression, so this one has been sent three
    // times.
    RunUntil([&] { return Count("/a") == 4; });
    EXPECT_TRUE(world.HasLogged("[CP] Sent impression at " + server.Address("/a") + "."));
    Serve("/a", {});
    world.ExpectProblem("Impression tracking failed");
    world.ExpectProblem("whitespace impression URL");
}
