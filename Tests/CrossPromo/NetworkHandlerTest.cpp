/*
 * Checks how requests are sent, repeated and given up, using the fixture's server, a second one
 * that fails a set number of times, and an address where nobody answers. Post and SendGetAsync
 * return tasks, which Finish drives to their end by running frames. The number of requests a
 * server has seen shows whether a call was repeated. The last test takes web addresses apart
 * without any server.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/WaterfallSource/ApiGetRequest.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "CrossPromo/WaterfallSource/ServiceRecords.h"
#include "CrossPromo/WaterfallSource/WebAddress.h"
#include "Engine/Base/Clock.h"

using namespace Halvern::CrossPromo;

namespace {

struct CrossPromoNetwork : CrossPromoRun {
    // The queues are not prepared, so the tests can count their own requests.
    CrossPromoNetwork() { Start(R"("prepareQueuesOnInit":false,)"); }

    // Fails a few times first.
    LocalServer shaky{[this](const LocalServer::Request&) {
        const std::lock_guard guard(lock);
        // With failures at 2, two requests get a 503 and the third gets the text. The count then
        // stays below one, so later ones succeed too.
        return failures-- > 0 ? LocalServer::Answer{.status = 503} : LocalServer::Answer{.body = "at last"};
    }};
    int failures = 0;

    std::optional<std::string> Post(const std::string& address, bool returnEarly = false)
    {
        handler = NetworkHandler::Make();
        return Finish(handler->SendJsonPostAsync(address, "/ask", SignRequest(), "[Test]", returnEarly));
    }
    std::shared_ptr<NetworkHandler> handler;
};

const std::string NoServer = "http://127.0.0.1:1";

} // namespace

TEST_F(CrossPromoNetwork, RepeatsOnlyWhatCanStillSucceed)
{
    struct Case {
        int status;
        const char* problem;
    };
    for (const auto& [status, problem] : {Case{204, nullptr}, {404, "No retry attempts will be made"}}) {
        Serve("/ask", {.status = status});
        // The path given to the call replaces "/other", while the query of the address is kept.
        EXPECT_FALSE(Post(server.Address("/other?key=1")));
        EXPECT_EQ(server.Requests().back().path, "/ask?key=1");
        if (problem)
            world.ExpectProblem(problem);
    }
    // One request for each status: neither an empty answer nor a 404 is repeated.
    EXPECT_EQ(Count("/ask"), 2);

    failures = 2;
    EXPECT_EQ(Post(shaky.Address("")), "at last");
    // Two failures and the success.
    EXPECT_EQ(shaky.Requests().size(), 3);
    EXPECT_EQ(shaky.Requests().back().body,
        R"({"promoted_app_id":"","source_app_id":"","ad_unit":"","api_version":"2.1","fidelity_type":0})");
    world.ExpectProblem("eligible for retry attempts");

    EXPECT_FALSE(NetworkHandler::Offline());
    // Returning early ends a call that would otherwise go on trying, as the next test shows.
    EXPECT_FALSE(Post(NoServer, true));
    EXPECT_TRUE(NetworkHandler::Offline());
    EXPECT_ANY_THROW(Post("no address"));
}

TEST_F(CrossPromoNetwork, TriesForEverToReachAServer)
{
    handler = NetworkHandler::Make();
    const auto answer = handler->SendJsonPostAsync(NoServer, "/ask", SignRequest(), "[Test]");
    // The end is fixed once, when the condition is made, and does not move with the clock.
    RunUntil([end = Engine::Clock::RealTime() + 100] { return Engine::Clock::RealTime() > end; });
    EXPECT_FALSE(answer.IsDone());
    // Without this, Finish would wait for a call that does not end by itself.
    handler->CancelRequests();
    EXPECT_FALSE(Finish(answer));
}

TEST_F(CrossPromoNetwork, RemembersCallsThatFoundNoServer)
{
    Serve("/seen", {});
    Serve("/refused", {.status = 403});
    const auto get = [&](const std::string& url) { return Finish(handler->SendGetAsync(url, "[Test]")); };
    // The lambda above reads the handler when it is called, so it must be made before the first
    // call.
    handler = NetworkHandler::Make();
    EXPECT_TRUE(get(server.Address("/seen")));
    EXPECT_FALSE(get(server.Address("/refused")));
    EXPECT_ANY_THROW(get("file:///etc/passwd"));

    // The first attempt is lost. Once another has got through, the call is over.
    Serve("/lost", {.body = "lost", .breaksOffAfter = 1});
    const auto lost = handler->SendGetAsync(server.Address("/lost"), "[Test]");
    RunUntil([&] { return world.HasLogged("No connection to the server."); });
    EXPECT_FALSE(NetworkHandler::Offline()) << "A tracker may be blocked.";
    // The answer is exchanged after the first attempt was lost, so the repeated one gets through.
    Serve("/lost", {});
    EXPECT_TRUE(Finish(lost));
    world.Run(std::chrono::seconds(1));
    // The lost attempt and its repetition. The second that has passed leaves room for a third,
    // which must not come.
    EXPECT_EQ(Count("/lost"), 2);

    CachedRequests requests;
    for (int i = 0; i < 20; i++)
        requests.AddRequest(std::to_string(i % 18));
    int count = 0;
    while (requests.ConsumeRequest())
        count++;
    EXPECT_EQ(count, 15);
}

TEST_F(CrossPromoNetwork, AsksEndpoints)
{
    const Route route{"api/Whitelists/{productId}", {{"{productId}", "com.kites"}}};
    // The braces belong to the key. Without them the placeholder finds no value.
    EXPECT_ANY_THROW((Route{"api/{productId}", {{"productId", "com.kites"}}}.Build()));

    Serve("/api/Whitelists/com.kites", {.body = R"({"signature":"s","campaign_id":7})"});
    JsonApiGetRequest<SignResponse> request(server.Address(""), route, {{"x-key", "1"}});
    EXPECT_EQ(Finish(request.SendAsync()).CampaignId(), 7);
    EXPECT_NE(server.Requests().back().head.find("accept: application/json"), std::string::npos);
    int calls = 0;
    request.Send([&](const SignResponse& data) { calls += data.Signature() == "s"; });
    // No frame has run since Send, so a finished request hands its answer over at once.
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(Finish(request.SendAsync()).CampaignId(), 7);
    EXPECT_ANY_THROW(request.Send({}));
    world.ExpectProblem("Request has already been sent");

    JsonApiGetRequest<SignResponse> failing(server.Address("/none"), route);
    // A failure gives an empty response instead of throwing, so HasSucceeded is needed to tell it
    // from a real 0.
    EXPECT_EQ(Finish(failing.SendAsync()).CampaignId(), 0);
    EXPECT_FALSE(failing.HasSucceeded());
    world.ExpectProblem("received an error defined by connection protocol");
}

TEST(CrossPromoWebAddress, IsTakenApart)
{
    using namespace WebAddress;
    EXPECT_TRUE(IsValid("HTTPS://example.com/a"));
    // The last one contains a web address but does not begin with it.
    for (const char* invalid : {"", "example.com", "https://", "file:///a", "javascript:alert(1)//http://a"})
        EXPECT_FALSE(IsValid(invalid)) << invalid;
    EXPECT_EQ(WithPath("http://a:80/b/c?d=e", "/f"), "http://a:80/f?d=e");
    EXPECT_TRUE(LeadsTo("https://Play.google.com/store/apps?id=1", "play.google.com", "/store"));
    // The host decides, not a store address in the query, and it must match as a whole, not just
    // at its start.
    EXPECT_FALSE(LeadsTo("https://evil.com/?u=https://play.google.com/store", "play.google.com", "/store"));
    EXPECT_FALSE(LeadsTo("https://play.google.com.evil.com/store", "play.google.com", "/store"));
}
