/*
 * Follows the queues from the query to the ads that can be shown. A start sends one query for
 * "default" and one for "offline", in no fixed order, and what comes back is kept for later
 * starts. Consent decides which of them are asked and whether the identifier goes along, and a
 * lost connection or a useless answer must leave the service in a usable state. The tests count
 * the queries received by the server, or wait for entries in the log where no ad can be expected.
 */
#include "CrossPromoRun.h"

#include "Engine/Application/Application.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

using WaterfallSource = CrossPromoRun;

static const std::string ZeroId = R"("idfa":"00000000-0000-0000-0000-000000000000")";

TEST_F(WaterfallSource, AsksForTheQueuesAndServesWhatComes)
{
    ServeQueue(Item("kites"));
    Service& service = Start();
    RunUntil([&] { return service.IsAdAvailable(AdUnit::Rewarded) && Queries().size() == 2; });

    // The two queries may arrive in either order, so the one for "default" is picked by its text.
    const std::string query = Queries()[0].find("\"default\"") != std::string::npos ? Queries()[0] : Queries()[1];
    for (const char* part : {R"("queueName":"default","idfa":"device-7","idfv":null,"gaid":"device-7")",
             R"("osType":"android")", R"("deviceMemory":0,"userAgent":null,"supportedClickTargets":["android","web"])",
             R"("adUnits":["banner","embedded","rewarded","interstitial","interactiveIcons"])"})
        EXPECT_THAT(query, HasSubstr(part));

    const auto data = Finish(service.GetPatternSelectorDataAsync(AdUnit::Rewarded, {}));
    EXPECT_EQ(data.value().defaultPattern, "rewarded");
    EXPECT_FALSE(Finish(service.GetPatternSelectorDataAsync(AdUnit::MoreGames, {})));
    world.ExpectProblem("null selector data");
}

TEST_F(WaterfallSource, AsksOnlyOnceTheUserHasDecided)
{
    using Status = TestConsents::ConsentStatus;
    ServeQueue(Item("kites"));
    TestConsents::status = Status::Unknown;
    Start();
    // Without this second, a query sent too early for "default" could come after the check. If it
    // comes now there are two queries, and the wait for exactly one does not end well.
    world.Run(std::chrono::seconds(1));
    RunUntil([&] { return Queries().size() == 1; });
    EXPECT_THAT(Queries().back(), HasSubstr(R"("queueName":"offline",)" + ZeroId));

    auto* consents = Core::GetService<TestConsents>();
    consents->Change(Status::Granted);
    RunUntil([&] { return Queries().size() == 2; });
    EXPECT_THAT(Queries().back(), HasSubstr(R"("queueName":"default","idfa":"device-7")"));
    // Granting what is already granted changes nothing and sends no query. The third query below
    // must therefore be the one after the refusal, without the identifier.
    consents->Change(Status::Granted);
    consents->Change(Status::Denied);
    RunUntil([&] { return Queries().size() == 3; });
    EXPECT_THAT(Queries().back(), HasSubstr(R"("queueName":"default",)" + ZeroId));
    EXPECT_EQ(Core::GetService<CrossPromoService>()->CachedAdvertisingId, CrossPromoService::NoAdvertisingId)
        << "It goes into the addresses of impressions and clicks.";
}

TEST_F(WaterfallSource, ServesTheKeptQueueWithoutAConnection)
{
    ServeQueue(Item("kites"));
    // The init capture starts the service once, before the condition is first checked. This run
    // fills the kept queue that the later starts rely on.
    RunUntil([&, service = &Start()] { return service->IsAdAvailable(AdUnit::Banner, "offline"); });
    EXPECT_FALSE(world.HasLogged("device-7"));

    // The page of a hotel's network does not replace it.
    Serve("/api/runtime/queue", {.body = "<html>Welcome</html>"});
    Start();
    constexpr const char* problem = "Exception occured while querying for ads";
    const auto isProblem = [](const std::string& entry) { return entry.find(problem) != std::string::npos; };
    RunUntil([&] { return std::ranges::count_if(world.log, isProblem) == 2; }); // Of both queues.
    world.ExpectProblem(problem);
    world.ExpectProblem("<html>Welcome</html> is not a proper");
    const int answered = static_cast<int>(Queries().size());

    serverAddress = "http://127.0.0.1:1";
    // Without any network, and with a network on which the server cannot be reached. Both have to
    // count as offline and fall back to the kept queue.
    for (const auto reachability : {Engine::Reachability::None, Engine::Reachability::LocalNetwork}) {
        Engine::Application::OverrideReachability(reachability);
        Service& service = Start();
        RunUntil([&] { return service.IsAppOffline() && service.IsAdAvailable(AdUnit::Banner); });
        EXPECT_TRUE(service.GetAd(AdUnit::Banner));
    }
    // Proves that the ads came from what was kept, since the server has seen no further query.
    EXPECT_EQ(Queries().size(), answered);
}

TEST_F(WaterfallSource, SurvivesRubbish)
{
    struct Case {
        std::string answer;
        std::vector<std::string> problems;
    };
    // The longest answer has three entries that fail in different ways: a null, an asset without a
    // film and an empty list of assets. Each is reported and skipped, and as nothing remains "No
    // Fill" follows.
    for (const Case& rubbish : {
             Case{"<html>Sorry</html>", {"Exception occured while querying for ads", "not a proper"}},
             {"", {"Can't deserialize"}},
             {R"({"queues":7})", {"No Fill", "queues with value '7'"}},
             {R"({"queues":[{"adUnit":"banner","queue":[null,{"assets":[{}]},{"assets":[]}]}]})",
                 {"missing element", "does not have video content", "does not contain assets", "No Fill"}},
             {R"({"productId":"com.other","queues":[]})", {"different app id than queried", "No Fill"}},
         }) {
        Serve("/api/runtime/queue", {.body = rubbish.answer});
        Service& service = Start();
        for (const std::string& problem : rubbish.problems) {
            RunUntil([&] {
                return std::ranges::any_of(
                    world.log, [&](const auto& entry) { return entry.find(problem) != std::string::npos; });
            });
            world.ExpectProblem(problem);
        }
        EXPECT_FALSE(service.IsAdAvailable(AdUnit::Banner)) << rubbish.answer;
        // Otherwise a message from this case would satisfy the wait of the next one, as several
        // share "No Fill".
        world.log.clear();
    }
}
