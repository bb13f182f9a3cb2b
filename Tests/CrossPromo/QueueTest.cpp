/*
 * Follows ads from an entry in a queue, through the download of their files, to the moment they
 * are served. Entry builds the data and puts a file on the server, Add places it in the queue, and
 * Next returns the name of the ad that would be shown now, or an empty text. Files are asked for
 * when downloading starts and when the queue advances, so the server's count of requests shows
 * what the queue wanted and when.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/Android/LocalAdFilter.h"
#include "CrossPromo/Queues/AdQueue.h"
#include "CrossPromo/Queues/AdUnitControllerBase.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "Engine/Bridge/Bridge.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using testing::ElementsAre;

namespace {

// Without the server's queues: each test fills its own.
struct CreativeQueue : CrossPromoRun {
    Asset File(const std::string& name)
    {
        // The file's text is its name, so a test can tell by reading it which one was shown.
        Serve("/" + name, {.body = name});
        return {.RemoteUri = server.Address("/" + name)};
    }
    WaterfallEntry Entry(const std::string& game, std::vector<Content> contents) const
    {
        return {.internalId = game, .targetPlacement = "default", .contents = std::move(contents)};
    }
    WaterfallEntry Entry(const std::string& game) { return Entry(game, {{.VideoAsset = File(game)}}); }

    std::string Next(bool requireHostContent = false)
    {
        const auto next = queue.GetNextReadyQueueElement(requireHostContent, true);
        return next ? next->internalId : "";
    }
    void Add(const WaterfallEntry& entry) { queue.Add(AdData::FromWaterfallEntry(entry)); }

    // The base class is complete by now, server included, so the core can be started here. The
    // service must stand before the queue, which is built with it.
    Service& service = Start(R"("prepareQueuesOnInit":false,"maximumConcurrentDownloads":2,)");
    AdQueue queue{service, "default"};
};

// A package manager that knows one game.
void Install(const std::string& game)
{
    using namespace Engine::Bridge;
    // The chain is walked from the player to its activity, then to the package manager, which
    // returns a value for this game and an empty one for others.
    const auto packages = std::make_shared<Object>("packages",
        std::map<std::string, Object::Method>{{"getLaunchIntentForPackage",
            [game](Arguments arguments) { return ToText(Argument(arguments, 0)) == game ? Value(true) : Value(); }}});
    const auto activity = std::make_shared<Object>("activity",
        std::map<std::string, Object::Method>{{"getPackageManager", [packages](Arguments) { return packages; }}});
    Provide(std::make_shared<Object>("com.vantor.player.VantorPlayer",
        std::map<std::string, Object::Method>{{"currentActivity", [activity](Arguments) { return activity; }}}));
}

} // namespace

TEST_F(CreativeQueue, ServesInTurnWhatHasArrived)
{
    for (const char* game : {"a", "b"})
        Add(Entry(game));
    EXPECT_EQ(Next(), "");
    // Only one ad is wanted ready, so b is not asked for yet.
    queue.StartDownloadingAssets(1);
    RunUntil([&] { return Next() == "a"; });
    EXPECT_EQ(Next(), "a") << "The same one until the queue moves on.";
    EXPECT_EQ(Count("/b"), 0);

    queue.Advance(); // Asks for b, which is passed over while it is on its way.
    EXPECT_EQ(Next(), "a");
    // Next changes the state here: the call that returns b uses up its late turn, and so the one
    // after it returns a again.
    RunUntil([&] { return Count("/b") == 1 && Next() == "b"; });
    EXPECT_EQ(Next(), "a") << "What came late was served out of turn.";
    EXPECT_EQ(Next(true), "") << "None has a page.";
}

TEST_F(CreativeQueue, LeavesOutInstalledGames)
{
    Install("a");
    Add(Entry("a"));
    queue.StartDownloadingAssets(1);
    // An installed game is left out before its file is even queued.
    EXPECT_FALSE(service.AssetsDownloadManager().IsQueued(server.Address("/a")));
    auto shownAnyway = Entry("a");
    // This lets the same game through, so the display name has to tell the two entries apart.
    shownAnyway.ignoreWhitelist = true;
    shownAnyway.displayName = "to all";
    Add(shownAnyway);
    queue.StartDownloadingAssets(1);
    RunUntil([&] { return !Next().empty(); });
    EXPECT_EQ(queue.GetNextReadyQueueElement(false, true)->displayName, "to all");

    service.AdFilter->AddToFilter({.bundleId = "b", .numericId = "b"});
    EXPECT_FALSE(service.CanShowAd(AdFilterArgs{.bundleId = "b", .numericId = "b", .name = "another name"}));
    EXPECT_TRUE(service.CanShowAd(AdFilterArgs{.bundleId = "c"}));
    // A new filter knows what is installed, but not the game that was added to the service's own
    // filter.
    EXPECT_FALSE(LocalAdFilter().CanShowAd({.bundleId = "a"}));
    EXPECT_TRUE(LocalAdFilter().CanShowAd({.bundleId = "b"}));
}

TEST_F(CreativeQueue, ShowsTheVariantsOfACreativeInTurn)
{
    // Both files arrive while another variant is the current one.
    Add(Entry("a",
        {{.HtmlAsset = File("page"), .VideoAsset = File("first")},
            {.HtmlAsset = File("page"), .VideoAsset = File("second")}}));
    queue.StartDownloadingAssets(1);
    // Makes the second variant the current one, which is why it is shown first.
    queue.Advance();
    RunUntil([&] { return Next(true) == "a"; });
    std::vector<std::string> shown;
    for (int i = 0; i < 3; i++) {
        shown.push_back(TestFolders::Read(queue.GetNextReadyQueueElement(true, true)->LocalContentAssetUrl()));
        queue.Advance();
    }
    EXPECT_THAT(shown, ElementsAre("second", "first", "second"));
    // The variants share their page, so it is fetched once for both.
    EXPECT_EQ(Count("/page"), 1);
}

TEST_F(CreativeQueue, DownloadsAFewAtATimeTheMostWantedFirst)
{
    AssetsDownloadManager& downloads = service.AssetsDownloadManager();
    const auto ask = [&](const std::string& file) {
        const auto data = AdData::FromWaterfallEntry(Entry(file));
        downloads.QueueAssetDownload(server.Address("/" + file), data, 2);
        return data;
    };
    Serve("/stuck", {.body = "stuck", .breaksOffAfter = 1, .fallsSilent = true});
    std::vector<std::shared_ptr<AdData>> asked;
    // Two downloads run at a time, so a and b start at once while c and d wait.
    for (const char* file : {"a", "b", "c", "d", "d"})
        asked.push_back(ask(file));
    // Queued means waiting: b has already left the queue because its download is running.
    EXPECT_TRUE(downloads.IsQueued(server.Address("/c")) && !downloads.IsQueued(server.Address("/b")));
    RunUntil([&] { return std::ranges::all_of(asked, &AdData::ContentAssetReady); });
    const auto requests = server.Requests();
    // Five were asked for, but both wishes for d share one request.
    EXPECT_EQ(requests.size(), 4);
    // Asked for twice, d overtakes c, which came before it.
    EXPECT_EQ(requests.at(2).path, "/d");
    EXPECT_TRUE(ask("a")->ContentAssetReady()) << "It is there already.";

    Serve("/missing", {.status = 404});
    const auto missing =
        AdData::FromWaterfallEntry(Entry("x", {{.VideoAsset = Asset{.RemoteUri = server.Address("/missing")}}}));
    downloads.QueueAssetDownload(server.Address("/missing"), missing, 2);
    RunUntil([&] { return world.HasLogged("Could not download asset"); });
    // A file that has just failed is not fetched again when it is asked for once more.
    downloads.QueueAssetDownload(server.Address("/missing"), missing, 2);
    world.Run(std::chrono::seconds(1));
    EXPECT_EQ(Count("/missing"), 1);
}

TEST_F(CreativeQueue, PassesOverFilesThatFailAndAsksForThemAgain)
{
    struct Case {
        std::string file;
        LocalServer::Answer answer;
        bool isOffline; // Then nobody is told of the failure.
    };
    for (const auto& [file, answer, isOffline] : {Case{"half", {.body = "half", .breaksOffAfter = 2}, false},
             {"missing", {.status = 404}, false}, {"unreachable", {.status = 503}, true}}) {
        AdQueue shaky(service, "default");
        // The failing file comes first, so "sound" can only be served by passing over it.
        for (const std::string& game : {file, std::string("sound")})
            shaky.Add(AdData::FromWaterfallEntry(Entry(game)));
        const auto next = [&] {
            const auto data = shaky.GetNextReadyQueueElement(false, true);
            return data ? data->internalId : "";
        };
        // This must follow the adding of the entries, since Entry has put a good answer at the
        // same path.
        Serve("/" + file, answer);
        NetworkHandler::SetOffline(isOffline);
        shaky.StartDownloadingAssets(1);
        RunUntil([&] { return next() == "sound"; });
        // Taking the problems also clears them, so each case counts its own.
        EXPECT_EQ(world.TakeProblems().size(), isOffline ? 0 : 1);

        NetworkHandler::SetOffline(false);
        Serve("/" + file, {.body = file});
        world.Run(std::chrono::seconds(6));
        // Time alone brings no second attempt, although the server would now answer well.
        // Advancing the queue does.
        EXPECT_EQ(Count("/" + file), 1);
        shaky.Advance();
        RunUntil([&] { return next() == file; });
    }
}

TEST_F(CreativeQueue, KeepsAsManyReadyAsWanted)
{
    for (const char* game : {"a", "b", "c", "d"})
        Add(Entry(game));
    // Three are wanted, so a, b and c are fetched and d waits until the queue moves on.
    queue.StartDownloadingAssets(3);
    RunUntil([&] { return Count("/c") == 1; });
    // Leaves time for a fourth request, which must not come.
    world.Run(std::chrono::seconds(1));
    EXPECT_EQ(server.Requests().size(), 3);
    queue.Advance();
    RunUntil([&] { return Count("/d") == 1; });
}

TEST_F(CreativeQueue, GoesByTheDefaultPlacementForUnknownOnes)
{
    // This controller wants a video and no page, so entries with just a video file will do.
    AdUnitControllerBase controller(service, AdUnit::Banner, {.page = false, .video = true});
    EXPECT_FALSE(controller.IsAvailable());
    controller.SetWaterfallsData({Entry("a"), Entry("b")});
    // Both entries are meant for "default", yet a placement without entries of its own is served
    // from them.
    RunUntil([&] { return controller.IsAdAvailableForPlacement("anywhere"); });
    // Advancing the unknown placement moves the default queue, which then asks for b.
    controller.AdvanceQueue("anywhere");
    RunUntil([&] { return Count("/b") == 1; });
    EXPECT_ANY_THROW(controller.AdvanceQueue(""));
}
