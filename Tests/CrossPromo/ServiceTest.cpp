/*
 * Runs the cross-promotion service as a game would and checks what it offers and what it sends.
 * Ads come either from the catalogue packaged with the game or from a test server, whose answers
 * are set before Start because a service may ask for its queues as soon as it runs. A test then
 * turns frames with RunUntil until the awaited request is there. Starting again replaces the
 * running service, which is how stopping in mid-request is tested. Problems that a test provokes
 * on purpose are named through world.ExpectProblem.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/Android/AndroidStore.h"
#include "CrossPromo/Interface/IAdUnitController.h"
#include "CrossPromo/WaterfallSource/MoreGamesWaterfallSource.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/Clock.h"
#include "Engine/StandIns/StandInScreen.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

using CrossPromo = CrossPromoRun;

TEST_F(CrossPromo, ShowsTheCatalogueThatComesWithTheGame)
{
    serverAddress = "packaged:CrossPromo";
    // Just "extra" is configured, yet "default" and "offline" must have ads too: these two
    // placements need no entry of their own.
    Service& service = Start(R"("additionalQueues":["extra"],)");
    for (const AdUnit adUnit :
        {AdUnit::EmbeddedSquare, AdUnit::Banner, AdUnit::Interstitial, AdUnit::Rewarded, AdUnit::InteractiveIcon}) {
        for (const char* placement : {"default", "extra", "offline"})
            EXPECT_TRUE(service.IsAdAvailable(adUnit, placement)) << static_cast<int>(adUnit);
    }
    EXPECT_FALSE(service.IsAdAvailable(AdUnit::MoreGames));
    EXPECT_FALSE(service.IsAdAvailable(AdUnit::Banner, ""));
    EXPECT_TRUE(server.Requests().empty());
}

TEST_F(CrossPromo, SaysWhatAPhoneWouldOpen)
{
    AndroidStore::OpenStore("com.kites", AndroidStore::SamsungGalaxyStoreBundleId, "town");
    ASSERT_TRUE(Engine::StandInScreen::Current());
    EXPECT_EQ(
        Engine::StandInScreen::Current()->Request().text, "samsungapps://ProductDetail/com.kites&utm_source=town");
}

TEST_F(CrossPromo, AsksForItsQueuesAnewAfterAWhile)
{
    ServeQueue(Item("kites"));
    Start(R"("additionalQueues":["extra","offline"],"bannerConfiguration":{"defaultPlacementIdentifier":"top"},)");
    // The configuration names "extra", "offline" and "top", and "default" comes by itself.
    // "offline" would be there anyway, so listing it must not cause a fifth query.
    RunUntil([&] { return Queries().size() == 4; });
    world.SetFrameSeconds(60);
    // The init capture fixes the end once, when the lambda is made. With frames of 60 seconds, the
    // hour passes in about sixty of them.
    RunUntil([end = Engine::Clock::RealTime() + 3600] { return Engine::Clock::RealTime() > end; });
    world.SetFrameSeconds(0.02);
    RunUntil([&] { return Queries().size() == 8; });
    std::vector<std::string> names;
    for (const std::string& query : Queries()) {
        // 13 is the length of the key with its quotes, the colon and the opening quote of the
        // value. From "queueName":"top" this cuts the part up to the next quote, which is top.
        const auto start = query.find("\"queueName\":\"") + 13;
        names.push_back(query.substr(start, query.find('"', start) - start));
    }
    // The first four names belong to the round at the start. The second round may come in any
    // order.
    EXPECT_THAT(
        std::vector(names.begin() + 4, names.end()), UnorderedElementsAre("default", "extra", "top", "offline"));
}

TEST_F(CrossPromo, StopsInTheMiddle)
{
    // This answer never completes, so the query is still open when the next Start replaces the
    // service.
    Serve("/api/runtime/queue", {.body = "{", .breaksOffAfter = 0, .fallsSilent = true});
    Service* service = &Start();
    RunUntil([&] { return !Queries().empty(); });
    const auto selector = service->GetPatternSelectorDataAsync(AdUnit::Banner);
    auto item = Item("kites");
    ServeQueue(item);
    // The second service gets its queue but hangs in the download of the asset, so the third Start
    // interrupts a download instead of a query.
    Serve("/kites.bin", {.body = "kites", .breaksOffAfter = 1, .fallsSilent = true});
    service = &Start(); // Stops the first one.
    EXPECT_TRUE(selector.IsAbandoned());
    RunUntil([&] { return Count("/kites.bin") > 0; });
    Start(R"("prepareQueuesOnInit":false,)");
    // Gives late callbacks of the stopped services time to run, as they would touch objects that
    // are gone.
    world.Run(std::chrono::seconds(1));
}

TEST_F(CrossPromo, DoesNotStartWithoutASource)
{
    // The second name stands for a type that exists but is no waterfall source, so it fails at a
    // later check than the missing name.
    for (const char* source : {"", "Halvern.Data.DataService"}) {
        Service& service = Start(fmt::format(R"("waterfallsSource":"{}",)", source));
        EXPECT_FALSE(service.IsInitialized());
        service.PrepareQueues();
        EXPECT_FALSE(service.IsAdAvailable(AdUnit::Banner));
        EXPECT_FALSE(service.GetAd(AdUnit::Banner));
        EXPECT_FALSE(Finish(service.GetPatternSelectorDataAsync(AdUnit::Banner)));
    }
    for (const char* problem : {"The waterfall source is not set!", "not assignable to IWaterfallsSource!",
             "Waterfall source is not initialized"})
        world.ExpectProblem(problem);
}

TEST_F(CrossPromo, LearnsWhatIsOnThePageOfMoreGames)
{
    struct Page : IMoreGamesController {
        void SetMoreGamesData(
            const std::string& contentUrl, std::map<std::string, std::shared_ptr<IAdInfo>> adInfos) override
        {
            address = contentUrl;
            games = std::move(adInfos);
            calls++;
        }
        void SetClickTarget(std::shared_ptr<IClickTarget>) override { }
        std::string address;
        std::map<std::string, std::shared_ptr<IAdInfo>> games;
        int calls = 0;
    } page;
    // "com.none" has no store at all. It is left out of the page and reported, which is why one
    // game remains of two.
    Serve("/api/runtime/MoreGamesQueue", {.body = R"({"htmlUrl":"http://page","clickTargets":{
        "com.kites":{"googlePlay":{"bundleId":"com.kites","url":"http://store"}},"com.none":{}},
        "analytics":{"com.kites":{"onClick":[{"uri":"http://click","openInForeground":true}]}}})"});
    Start(R"("prepareQueuesOnInit":false,)");
    MoreGamesWaterfallSource source;
    source.AttachController(&page);
    source.QueryForMoreGames("town", "device-7");
    RunUntil([&] { return page.calls == 1; });
    EXPECT_EQ(page.address, "http://page");
    ASSERT_EQ(page.games.size(), 1);
    EXPECT_EQ(page.games.at("com.kites")->Clicks(), std::vector<std::string>{"http://click"});
    EXPECT_EQ(page.games.at("com.kites")->StoreUrl(), "http://store");
    EXPECT_THAT(Queries().back(), HasSubstr(R"("queueName":null)"));
    world.ExpectProblem("missing a click target");

    // The second query is answered before QueryForMoreGames returns, without a new request, and
    // with the same ad objects: the mark set here is still there afterwards.
    page.games.at("com.kites")->SetAlreadyClicked(true);
    source.QueryForMoreGames("town", "device-7");
    EXPECT_EQ(page.calls, 2);
    EXPECT_TRUE(page.games.at("com.kites")->AlreadyClicked());
    EXPECT_EQ(Queries().size(), 1) << "Once for the whole run.";
}
