/*
 * Drives the attribution service against a recorded AppsFlyer plug-in and checks which methods are
 * called, in which order and when. The fixture builds the settings and starts the services;
 * TakeCalls hands out the recorded method names, and Send plays the plug-in's messages to the
 * listener object. Source and its relatives answer with chosen data after a chosen delay, or fail,
 * for the tests of AppsFlyerAdditionalDataController. Calls pile up from the start on, so a test
 * that wants only new ones empties the list first.
 */
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/Objects/Scene.h"
#include "Platform/Attribution/AppsFlyerAdditionalDataController.h"
#include "Platform/Attribution/AppsFlyerConfigNode.h"
#include "Platform/Attribution/AppsFlyerListener.h"
#include "PlatformRun.h"

#include <gmock/gmock.h>

using namespace Halvern;
using namespace Halvern::Attribution;
using testing::ElementsAre;
using testing::Pair;
using testing::UnorderedElementsAre;

namespace {

class AttributionTest : public PlatformRun {
protected:
    // The settings are the bare members of the appsFlyer object, without braces, so an empty
    // string gives {}. Without asksForConsent both kinds of consent stay open until the test asks
    // for them itself.
    void StartWith(const std::string& settings = {}, bool asksForConsent = true)
    {
        const auto entry = [&](const std::string& type, const std::string& name) {
            return R"({"consentType":")" + type + R"(","consentViewTypeName":"Halvern.Privacy.)" + name
                + R"(","askForConsentAutomatically":)" + (asksForConsent ? "true}" : "false}");
        };
        // Recorded before Start, because the first calls, such as initSDK, are made while the
        // services start.
        Record("AppsFlyer",
            {"initSDK", "subscribeForDeepLink", "setIsDebug", "enableTCFDataCollection", "setCustomerUserId",
                "setAdditionalData", "setAppInviteOneLinkID", "startSDK", "updateServerUninstallToken", "sendEvent",
                "logAdRevenue"});
        Start(R"({"consent":{"consentTypeViewConfigurations":[)"
            + entry("Legal", "Usercentrics.UsercentricsConsentView") + ","
            + entry("AdvertisingIdentifier", "AdvertisingIdentifierConsentView") + R"(]},"appsFlyer":{)" + settings
            + "}}");
    }
    static IAttributionService& Service() { return *Core::GetService<IAttributionService>(); }
    // Since the last time.
    std::vector<std::string> TakeCalls()
    {
        std::vector<std::string> methods;
        // std::exchange empties calls and hands the old list to the loop, so the next look begins
        // with nothing.
        for (const Call& call : std::exchange(calls, {}))
            methods.push_back(call.method);
        return methods;
    }
    // As the plug-in does.
    static void Send(const char* operation, const char* text)
    {
        // The listener deals with the message within this call: the tests check the status right
        // after it, without running a frame.
        Engine::Scenes::FindObject("AppsFlyerListener")->Send(operation, std::string(text));
    }
};

// Answers with fixed data, after a delay if seconds is above zero, or throws if fails is set.
struct Source : IAttributionAdditionalDataSource {
    explicit Source(AdditionalData data, double seconds = 0, bool fails = false)
        : data(std::move(data))
        , seconds(seconds)
        , fails(fails)
    {
    }
    bool Enabled() const override { return true; }
    void Initialize() override { }
    // Passes copies to a static coroutine, so an answer that is still waiting does not refer to
    // this object and the source may be gone by then.
    Engine::Task<AdditionalData> GetAdditionalDataAsync() override { return Answer(data, seconds, fails); }
    static Engine::Task<AdditionalData> Answer(AdditionalData data, double seconds, bool fails)
    {
        if (seconds > 0)
            co_await Engine::Delay(seconds);
        // Checked after the delay: a source with 0.5 seconds that fails does so half a second
        // after it was asked.
        if (fails)
            throw std::runtime_error("broken");
        co_return data;
    }
    AdditionalData data;
    double seconds;
    bool fails;
};

// Found by its description, where a test wants it.
struct DescribedSource final : Source {
    DescribedSource()
        : Source({{"found", "yes"}})
    {
        MayThrow("constructor");
    }
    bool Enabled() const override
    {
        MayThrow("Enabled");
        // With broken empty the source reports itself as not enabled, so a registered type adds
        // nothing outside the test that names a case.
        return !broken.empty();
    }
    static void MayThrow(std::string_view call)
    {
        // The value "neither" matches no call, so nothing throws and the source counts as enabled.
        if (call == broken)
            throw std::runtime_error("No source");
    }
    static inline std::string broken; // The call that throws.
};

// Has a second answer ready in case the first takes too long: the key holds "asked" when the
// source was in time and "late" when it was not.
struct HastySource final : IAttributionAdditionalDataSourceWithTimeout {
    HastySource(std::string key, double seconds)
        : slow({{key, "asked"}}, seconds)
        , key(std::move(key))
    {
    }
    bool Enabled() const override { return true; }
    void Initialize() override { }
    Engine::Task<AdditionalData> GetAdditionalDataAsync() override { return slow.GetAdditionalDataAsync(); }
    AdditionalData GetAdditionalDataAfterTimeout() override { return {{key, "late"}}; }
    // Must stay declared before key. Members are initialized in this order, and slow copies the
    // key from the parameter that is moved from afterwards.
    Source slow;
    std::string key;
};

} // namespace

TEST_F(AttributionTest, StartsOnceWhenTheUserHasBeenAsked)
{
    StartWith("", false);
    // These four calls come before any consent; startSDK waits until both kinds have been asked
    // for.
    EXPECT_THAT(TakeCalls(), ElementsAre("initSDK", "subscribeForDeepLink", "setIsDebug", "enableTCFDataCollection"));
    int started = 0;
    const auto subscription = Service().AttributionProviderStarted().Subscribe([&] { started++; });
    auto& consents = *Core::GetService<Privacy::IConsentService>();
    consents.AskForConsentAsync(Privacy::ConsentType::Legal);
    world.RunFrames(3);
    EXPECT_FALSE(Service().IsAttributionProviderStarted());
    consents.AskForConsentAsync(Privacy::ConsentType::AdvertisingIdentifier);
    world.RunFrames(3);
    EXPECT_TRUE(Service().IsAttributionProviderStarted());
    // The provider is already started, so this call must add neither a second event nor a second
    // startSDK.
    Service().StartAttributionProvider();
    EXPECT_EQ(started, 1);
    EXPECT_THAT(TakeCalls(), ElementsAre("setCustomerUserId", "startSDK", "updateServerUninstallToken"));

    // What the plug-in tells once holds after the services have started anew.
    Send("OnConversionDataSuccess", R"({"af_status":"Organic"})");
    // The services go down and come up again, while the conversion data sent before must still
    // count as received.
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(10);
    EXPECT_TRUE(Service().IsAttributionProviderStarted());
    EXPECT_EQ(Service().ConversionDataStatus(), ConversionStatus::Received);
    // Drops the calls of the second start, so that the check below sees only what the new token
    // causes.
    TakeCalls();
    Engine::Scenes::FindObject("NativeProxyParent/FirebaseMessaging")
        ->Send("OnTokenFetchSucceeded", std::string("new"));
    EXPECT_THAT(TakeCalls(), ElementsAre("updateServerUninstallToken"));
}

TEST_F(AttributionTest, StartsWithoutAnAdvertisingIdentifier)
{
    Record("com.halvern.gaid.GoogleAdvertisingId", {});
    // The link "abc" is one character short. It is reported and not passed on, but the start
    // itself goes ahead.
    StartWith(R"("userInviteAttribution":true,"oneLinkId":"abc")");
    EXPECT_TRUE(Service().IsAttributionProviderStarted());
    EXPECT_TRUE(world.HasLogged("should have 4 characters"));
    for (const std::string& call : TakeCalls())
        EXPECT_NE(call, "setAppInviteOneLinkID");
    world.TakeProblems();
}

TEST_F(AttributionTest, WaitsForACustomUserIdWhereOneIsRequired)
{
    StartWith(R"("startRequiresCustomUserId":true,"userInviteAttribution":true,"oneLinkId":"ab12")");
    EXPECT_FALSE(Service().IsAttributionProviderStarted());
    TakeCalls();
    // Brings on the start that was held back, and does so within the call, as no frame is run
    // before the check.
    Service().SetCustomUserId("Ada");
    EXPECT_THAT(TakeCalls(),
        ElementsAre("setCustomerUserId", "setAppInviteOneLinkID", "startSDK", "updateServerUninstallToken"));
}

TEST_F(AttributionTest, StartsForAServiceThatHasStartedEarlier)
{
    for (const char* plugin :
        {"com.halvern.gaid.GoogleAdvertisingId", "com.halvern.privacy.usercentrics.CoreUsercentrics"})
        Record(plugin, {}); // The user counts as asked at once.
    // Set before StartWith, which starts the services. The settings turn the automatic start off,
    // so the start checked below comes from this task.
    EarlyService::task = [] { Core::GetService<IAttributionService>()->StartAttributionProvider(); };
    StartWith(R"("startAutomatically":false)");
    EXPECT_TRUE(Service().IsAttributionProviderStarted());
    world.TakeProblems();
}

TEST_F(AttributionTest, TellsWhereThePlayerCameFrom)
{
    StartWith();
    // Collects the events of all four kinds in one order. The eight messages below give seven
    // entries, because the last one, with an unknown status, adds none.
    std::vector<std::string> events;
    Engine::Subscriptions subscriptions;
    Service().ConversionDataReceived().Subscribe(
        subscriptions, [&](const Parameters& data) { events.push_back(data.at("af_status")); });
    Service().ConversionDataFailed().Subscribe(subscriptions, [&](const std::string&) { events.push_back("failed"); });
    Service().DeepLinkDataReceived().Subscribe(
        subscriptions, [&](const Parameters& data) { events.push_back(data.at("level")); });
    Service().DeepLinkDataFailed().Subscribe(subscriptions, [&](const std::string& error) { events.push_back(error); });
    world.ExpectProblem("Exception while parsing conversion data=");

    // This text breaks off in the middle. As there are no good data yet, the status becomes
    // Failed.
    Send("OnConversionDataSuccess", R"({"af_status")");
    EXPECT_EQ(Service().ConversionDataStatus(), ConversionStatus::Failed);
    Send("OnConversionDataSuccess", R"({"af_status":"Non-organic","is_first_launch":true,"campaign":null})");
    // Values arrive as text: true becomes "true" and null becomes an empty string, so the two
    // joined give "true".
    EXPECT_EQ(Service().ConversionData().at("is_first_launch") + Service().ConversionData().at("campaign"), "true");
    // The earlier data are sent out once more here, which is the second "Non-organic" in the list
    // at the end.
    Send("OnConversionDataSuccess", R"({"af_status")"); // The last good data hold.
    EXPECT_EQ(Service().ConversionDataStatus(), ConversionStatus::Received);
    Send("OnConversionDataFail", "offline");
    // The number 7 arrives as the text "7", and the failures that follow change the status but
    // leave these data in place.
    Send("OnDeepLinking", R"({"status":"FOUND","deepLink":{"level":7}})");
    Send("OnDeepLinking", R"({"status":"ERROR","error":"TIMEOUT"})");
    Send("OnDeepLinking", R"({"status":"NOT_FOUND"})");
    Send("OnDeepLinking", R"({"status":"?"})");
    EXPECT_EQ(Service().DeepLinkDataStatus(), DeepLinkStatus::NotFound);
    EXPECT_EQ(Service().DeepLinkData().at("level"), "7");
    EXPECT_THAT(events,
        ElementsAre(
            "failed", "Non-organic", "Non-organic", "failed", "7", "Deep link Error:  TIMEOUT", "Deep link not found"));
}

TEST_F(AttributionTest, PassesEventsAndRevenueOn)
{
    StartWith();
    TakeCalls();
    Service().SendEvent("won", {{"level", "3"}});
    // The list was emptied above, so the first call is this event; its second argument holds the
    // parameters as JSON text.
    EXPECT_EQ(Bridge::ToText(calls[0].arguments[1]), R"({"level":"3"})");
    // The mediation reaches the plug-in as a number, and this table holds the number expected for
    // four of its kinds.
    for (const auto& [mediation, code] :
        {std::pair{AdRevenueMediation::VantorLevelPlay, 2}, {AdRevenueMediation::AppLovinMax, 3},
            {AdRevenueMediation::Custom, 13}, {AdRevenueMediation::Direct, 14}}) {
        Service().LogAdRevenue("net", mediation, 0.25, "EUR", {});
        EXPECT_EQ(Bridge::ToInteger(calls.back().arguments[1]), code);
    }
    calls.clear();
    world.ExpectProblem("AppsFlyer will not log ad revenue for mediation type other.");
    // This kind is refused with a logged problem, and nothing reaches the plug-in.
    Service().LogAdRevenue("net", AdRevenueMediation::Other, 1, "EUR", {});
    EXPECT_TRUE(calls.empty());

    AppsFlyerConfigNode settings;
    settings.userInviteAttribution = true;
    world.ExpectProblem("one link ID");
    // With invitations switched on, a link of four characters is valid; an empty one and one of
    // three are not.
    for (const auto& [link, isValid] : {std::pair{"", false}, {"ab1", false}, {"ab12", true}}) {
        settings.oneLinkId = link;
        EXPECT_EQ(settings.IsValid(), isValid) << link;
    }
}

TEST_F(AttributionTest, GathersWhatTheSourcesKnowInTime)
{
    // The limit is 3 seconds. Plain answers at once, doubled and broken at 0.5, quick at 1, slow
    // at 4, and late would need 5. At the limit late gives its second answer instead, while slow
    // has none and is waited for. So the one callback comes after 4 seconds, with five keys.
    AppsFlyerAdditionalDataController controller(3);
    Source plain({{"a", "plain"}, {"b", "plain"}});
    // The key b is already held by plain, which keeps it; this value is dropped and reported.
    Source doubled({{"b", "second"}}, 0.5);
    Source broken({}, 0.5, true);
    Source slow({{"slow", "asked"}}, 4);
    HastySource quick("quick", 1);
    HastySource late("late", 5);
    int answers = 0;
    Parameters gathered;
    const double begun = Engine::Clock::RealTime();
    world.ExpectProblem("failed to add additional data key 'b' with value 'second'");
    world.ExpectProblem("Exception when getting additional data from data source");
    world.ExpectProblem("timeout of");
    controller.GetAdditionalData({&plain, &quick, &doubled, &broken, &late, &slow}, [&](const Parameters& data) {
        gathered = data;
        answers++;
    });
    // Past the limit but before slow has answered, so the callback must not have come yet.
    world.Run(3.5s);
    EXPECT_EQ(answers, 0);
    world.Run(3s);
    EXPECT_EQ(answers, 1);
    EXPECT_GE(Engine::Clock::RealTime() - begun, 4);
    EXPECT_THAT(gathered,
        UnorderedElementsAre(Pair("a", "plain"), Pair("b", "plain"), Pair("quick", "asked"), Pair("late", "late"),
            Pair("slow", "asked")));

    // Does not finish within the test, yet the callback comes within 15 seconds: waiting for a
    // source without a second answer has an end too.
    Source endless({}, 1e9);
    controller.GetAdditionalData({&plain, &endless}, [&](const Parameters&) { answers++; });
    world.Run(15s);
    EXPECT_EQ(answers, 2);
}

TEST_F(AttributionTest, LeavesOutASourceThatCannotBeMade)
{
    // The type is registered with its base, as the overload of GetAdditionalData used below gets
    // no list and has to find the sources itself.
    Engine::Types::Registry().Add<DescribedSource>("Tests.DescribedSource").Base<IAttributionAdditionalDataSource>();
    for (const char* broken : {"constructor", "Enabled", "neither"}) {
        DescribedSource::broken = broken;
        std::vector<std::size_t> answers;
        AppsFlyerAdditionalDataController controller(3);
        controller.GetAdditionalData([&](const Parameters& data) { answers.push_back(data.size()); });
        world.RunFrames(1);
        // The comparison serves as the expected count: one entry for "neither", none where the
        // constructor or Enabled throws. In all three cases there is exactly one answer.
        EXPECT_THAT(answers, ElementsAre(broken == std::string("neither"))) << broken;
    }
    // The registration is not undone here, so this switches the source off for whatever gathers
    // data later.
    DescribedSource::broken.clear();
    world.ExpectProblem("Exception when getting additional data from data source 'Tests.DescribedSource':'No source'");
}
