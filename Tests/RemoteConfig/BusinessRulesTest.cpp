#include "RemoteRun.h"

#include "Core/Advertisements/AdResultBase.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Engine/Display/Display.h"
#include "Engine/Types/Describe.h"
#include "RemoteConfig/BusinessRules/BusinessLogicAttributionAdditionalDataSource.h"
#include "RemoteConfig/BusinessRules/BusinessLogicService.h"
#include "RemoteConfig/BusinessRules/CustomAdImpressionInfo.h"

#include <thread>

// The ad units, without anything that fills them.
namespace Halvern::Advertisements {
static void DescribeUnits(Engine::Types& types)
{
    DESCRIBE(Service);
    DESCRIBE(FullscreenControllers);
    DESCRIBE(BannerController);
    DESCRIBE(PatternSelectorConfig);
    DESCRIBE(PatternSelector);
}
} // namespace Halvern::Advertisements

using namespace Halvern;
using namespace BusinessLogic;

namespace {

// What the receivers were told, in order.
std::string journal;

class TestAttribution final : public CoreService<Attribution::IAttributionService> {
public:
    using Parameters = Attribution::Parameters;

    // Conversion data and deep link data share one event here, and their failures share another,
    // so raising one reaches the subscribers of both.
    Engine::Event<const Parameters&>& ConversionDataReceived() override { return received; }
    Engine::Event<const std::string&>& ConversionDataFailed() override { return failed; }
    Engine::Event<const Parameters&>& DeepLinkDataReceived() override { return received; }
    Engine::Event<const std::string&>& DeepLinkDataFailed() override { return failed; }
    Engine::Event<>& AttributionProviderStarted() override { return started; }
    Attribution::ConversionStatus ConversionDataStatus() const override
    {
        MayThrow("attribution");
        return {};
    }
    bool IsAttributionProviderStarted() const override { return false; }
    std::string UniqueDeviceId() const override { return {}; }
    const Parameters& ConversionData() const override { return data; }
    Attribution::DeepLinkStatus DeepLinkDataStatus() const override { return {}; }
    const Parameters& DeepLinkData() const override { return data; }
    void StartAttributionProvider() override { }
    void SetCustomUserId(const std::string&) override { }
    void SetAdditionalData(const Parameters&) override { }
    void SendEvent(const std::string& eventName, const Parameters&) override
    {
        MayThrow("attribution");
        journal += "mmp " + eventName + "\n";
    }
    void LogAdRevenue(const std::string& network, Attribution::AdRevenueMediation mediation, double revenue,
        const std::string& currency, const Parameters& parameters) override
    {
        MayThrow("attribution");
        // The mediation is written as its number, 0 for VantorLevelPlay and 1 for AppLovinMax in
        // the tests below. Without an "ad_unit", which carries the format there, at throws
        // std::out_of_range.
        journal += Format("mmp revenue {0} {1} {2} {3} {4}\n", network, static_cast<int>(mediation), revenue, currency,
            parameters.at("ad_unit"));
    }

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Parameters data;
    Engine::Event<const Parameters&> received;
    Engine::Event<const std::string&> failed;
    Engine::Event<> started;
};

class TestFacebook final : public CoreService<Social::IFacebookService> {
public:
    Engine::Event<>& SdkInitialized() override { return event; }
    Engine::Event<>& ViewWillShow() override { return event; }
    Engine::Event<>& ViewClosed() override { return event; }
    bool IsSdkInitialized() const override { return true; }
    bool IsLoggedIn() const override { return false; }
    void InitializeSdk() override { }
    void FacebookLogin(
        const std::vector<std::string>&, std::function<void(const Social::LoginResult&)>, Permission) override
    {
    }
    void FacebookLogout() override { }
    // The one method here that writes to the journal: an event sent with a value goes to the
    // overload below and leaves no trace.
    void LogEvent(const std::string& logEventName) override
    {
        MayThrow("social network");
        journal += "fb " + logEventName + "\n";
    }
    void LogEvent(const std::string&, std::optional<float>, const EventParameters&) override { }
    void LogLevelEvent(int) override { }
    void LogCompletedTutorial(const std::string&, bool) override { }
    void LogSpentCreditsEvent(const std::string&, const std::string&, float) override { }
    void GraphApiCall(const std::string&, Social::HttpMethod, std::function<void(const Social::GraphApiResult&)>,
        const Social::FormData&) override
    {
    }
    void ShareLink(const std::string&, std::function<void(const Social::ShareResult&)>) override { }
    void Invite(const std::string&, std::function<void(const Social::InviteResult&)>) override { }

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Engine::Event<> event;
};

struct BusinessRulesTest : RemoteRun {
    BusinessRulesTest()
    {
        journal.clear();
        auto& types = Engine::Types::Registry();
        types.Add<TestAttribution>("Tests.Attribution").Base<Attribution::IAttributionService>();
        types.Add<TestFacebook>("Tests.Facebook").Base<Social::IFacebookService>();
        Advertisements::DescribeUnits(types);
    }

    // With these remote values, and the question of consent out of the way.
    void StartRules(const std::string& remoteValues = "{}", const std::string& members = {})
    {
        TestFolders::Write(folders.content / "Core/RemoteValues.json", remoteValues);
        // Naming businessLogic keeps Start from adding the member that turns the import of remote
        // values off, so they count unless members say otherwise.
        Start(R"("businessLogic":{)" + members + "}");
        Consents().Answer(ConsentStatus::Granted);
        world.TakeProblems();
        // The journal is not emptied along with the analytics: KnowTheDevice reads from it what
        // was sent during the start.
        TakeAnalytics();
    }
    void Restart()
    {
        // Core starts again from the callback of its own shutdown, and the frames give that time
        // to happen. The preferences stay, so earlier revenue still counts.
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(2);
        Consents().Answer(ConsentStatus::Granted);
        world.TakeProblems();
        TakeAnalytics();
    }
    static BusinessLogicService& Rules() { return *Core::GetService<BusinessLogicService>(); }
    // What an impression of this revenue tells, without the impression itself.
    std::string Earn(double revenue)
    {
        Rules().TrackCustomAdImpression(
            CustomAdImpressionInfo(Attribution::AdRevenueMediation::Custom, "place", revenue, "net", "format", "unit"));
        std::string told;
        for (const std::string& text : {TakeAnalytics(), std::exchange(journal, {})}) {
            // Each line has to end in a newline, as both sources write it. Without one, find would
            // give npos, adding 1 would wrap to 0, and the loop would begin again without end.
            for (std::size_t begin = 0; begin < text.size(); begin = text.find('\n', begin) + 1) {
                const std::string line = text.substr(begin, text.find('\n', begin) - begin);
                // Drops the reports of the impression itself. The mmp's are known by how they
                // begin, so "mmp ad_revenue_over_0_3" is kept.
                if (line.find("ad_impression") == std::string::npos && !line.starts_with("mmp revenue"))
                    told += line + "; ";
            }
        }
        return told;
    }
};

} // namespace

TEST_F(BusinessRulesTest, ReportWhatEachAdvertisementBrings)
{
    StartRules();
    Rules().TrackCustomAdImpression(CustomAdImpressionInfo(
        Attribution::AdRevenueMediation::VantorLevelPlay, "yard", 0.01, "net", "rewarded", "unit"));
    // The call has returned before the check below, yet its event waits for the next frame, so the
    // first check sees the yard alone.
    std::thread([] { Rules().TrackBillboardImpression("square", 0.02); }).join();
    EXPECT_EQ(TakeAnalytics(),
        "event: ad_impression {ad_format=rewarded, ad_platform=ironSource, ad_source=net, "
        "ad_unit_name=yard, currency=USD, value=0.01}\n");
    world.RunFrames(1);
    EXPECT_EQ(TakeAnalytics(),
        "event: ad_impression {ad_format=gadsme, ad_platform=ironSource, ad_source=gadsme, "
        "ad_unit_name=square, currency=USD, value=0.02}\n");
    EXPECT_EQ(journal, "mmp revenue net 0 0.01 USD rewarded\nmmp revenue gadsme 0 0.02 USD gadsme\n");
}

TEST_F(BusinessRulesTest, TellOnceThatAPlayerHasBroughtAnAmount)
{
    StartRules();
    EXPECT_EQ(Earn(0.25),
        "event: ad_revenue_over_0_1; event: ad_revenue_over_0_2; fb ad_revenue_0_10_usd; "
        "fb ad_revenue_0_20_usd; ");
    // The total goes on from the stored 0.25, and the two amounts already passed are not told
    // again.
    Restart();
    EXPECT_EQ(Earn(0.05), ""); // Just below 0.3 in single precision.
    // Neither this nor the -1 may count. A NaN in the sum would make later comparisons false, and
    // -1 would pull the total below zero; either way the last 0.05 could not pass 0.3, as it does
    // with 0.35.
    EXPECT_EQ(Earn(std::nan("")), "");
    EXPECT_EQ(Earn(-1), "");
    EXPECT_EQ(Earn(0.05), "event: ad_revenue_over_0_3; fb ad_revenue_0_30_usd; ");
    // Text that is no number counts as no revenue, so 0.15 passes 0.1 anew and the social network
    // hears of it a second time.
    Preferences::SetText("QUIX_LIFETIME_REVENUE", "much");
    Restart();
    EXPECT_EQ(Earn(0.15), "fb ad_revenue_0_10_usd; "); // Analytics knows that one.
}

TEST_F(BusinessRulesTest, FollowRemoteValues)
{
    // The configuration gives the social network 0.1, analytics nothing, and the mmp 9 and 0.3,
    // out of order and with its events off. The remote values of each case then change who is
    // told.
    StartRules("{}", R"("facebookAdRevenueThresholds":{"thresholds":[0.1]},
        "firebaseAdRevenueThresholds":{"thresholds":[]},
        "mmpAdRevenueThresholds":{"thresholds":[9,0.3],"eventsEnabled":false})");
    struct Case {
        const char* values;
        std::string told;
    };
    // Each case earns 0.31 from zero. The first turns the mmp's events on, and 0.31 passes 0.3
    // though 9 stands before it. In the second the mmp's blacklist holds net after a space and
    // silences it. A whitelist without net silences the social network, one of mere blanks counts
    // as none, and the blacklist wins over the whitelist. The social network's dynamic event
    // ignores that blacklist. Blanks around TRUE and +0.3 do not matter, and 0.4 is not reached.
    for (const auto& [values, told] :
        {
            Case{R"("AF_TRACKING_IMPRESSION":"True")", "mmp ad_revenue_over_0_3; fb ad_revenue_0_10_usd; "},
            Case{R"("AF_TRACKING_IMPRESSION":"true","AF_REVENUE_BLACKLIST":"a, net")", "fb ad_revenue_0_10_usd; "},
            Case{R"("FB_REVENUE_WHITELIST":"a,,b")", ""},
            Case{R"("FB_REVENUE_WHITELIST":"a, net ")", "fb ad_revenue_0_10_usd; "},
            Case{R"("FB_REVENUE_WHITELIST":" , ")", "fb ad_revenue_0_10_usd; "},
            Case{R"("FB_REVENUE_WHITELIST":"net","FB_REVENUE_BLACKLIST":"net")", ""},
            Case{R"("AD_REVENUE_DYNAMIC_FB":"TRUE ","FB_REVENUE_BLACKLIST":"net")", "fb ad_revenue_dynamic_fb; "},
            Case{
                R"("AD_REVENUE_DYNAMIC_MMP":"TRUE","AD_REVENUE_DYNAMIC_THRESHOLD":" +0.3\n","FB_REVENUE_BLACKLIST":"net")",
                "mmp ad_revenue_dynamic_mmp; "},
            Case{R"("AD_REVENUE_DYNAMIC_MMP":"TRUE","AD_REVENUE_DYNAMIC_THRESHOLD":"0.4","FB_REVENUE_BLACKLIST":"net")",
                ""},
        }) {
        // The revenue total lives in the preferences; without this the second case would begin at
        // 0.31 and pass nothing new.
        Preferences::DeleteAll();
        SetMediaSource("net");
        TestFolders::Write(folders.content / "Core/RemoteValues.json", "{" + std::string(values) + "}");
        Restart();
        world.RunFrames(2);
        EXPECT_EQ(Earn(0.31), told) << values;
    }
}

TEST_F(BusinessRulesTest, FollowTheConfigurationAlone)
{
    // With the import off, the remote switch for the mmp has no effect, while the configuration's
    // switch for the social network has. Its dynamic event comes although eventsEnabled is off,
    // and 0.06 is enough for it.
    StartRules(R"({"AD_REVENUE_DYNAMIC_MMP":"TRUE"})",
        R"("importFirebaseConfig":false,"useDynamicRevenueFb":true,"facebookAdRevenueThresholds":{"eventsEnabled":false})");
    EXPECT_EQ(Earn(0.06), "fb ad_revenue_dynamic_fb; ");
}

TEST_F(BusinessRulesTest, FollowTheLifeOfAdvertisements)
{
    // Clicks for the mmp are on in the configuration and off in the remote values. The remote
    // value wins, so the mmp hears of none.
    StartRules(R"({"MEDIATION_CLICK_FB":"TRUE","MEDIATION_CLICK_MMP":"false"})", R"("mmpMediationClickedEvents":true)");
    using Advertisements::AdvertisementsServiceExtensions;
    auto* ads = Core::GetService<Advertisements::IAdvertisementsService>();
    auto& rewarded = *AdvertisementsServiceExtensions::GetRewardedController(ads);
    auto& interstitial = *AdvertisementsServiceExtensions::GetInterstitialController(ads);
    auto& banner = *AdvertisementsServiceExtensions::GetBannerController(ads);

    rewarded.Clicked().Raise(); // Of nothing.
    rewarded.Ready().Raise();
    rewarded.WillShow().Raise();
    rewarded.Clicked().Raise();
    rewarded.Clicked().Raise();
    Advertisements::RewardedAdResult watched("yard");
    watched.SetWasSuccess(true);
    rewarded.Finished().Raise(watched);
    interstitial.Ready().Raise();
    interstitial.WillShow().Raise();
    Advertisements::InterstitialAdResult failed("yard");
    interstitial.Finished().Raise(failed);
    // This showing has already finished, so the click belongs to none. Of the four clicks raised
    // so far, one is told: the second on the same showing does not count either.
    interstitial.Clicked().Raise();
    EXPECT_EQ(TakeAnalytics(),
        "event: ad_fill {ad_type=rewarded}\n"
        "event: ad {ad_location=yard, ad_type=rewarded}\nevent: ad_video {ad_location=yard}\n"
        "event: ad_fail {ad_location=yard, ad_type=interstitial}\n");
    EXPECT_EQ(std::exchange(journal, {}), "fb mediation_click\n");
    // A banner needs no showing for its clicks to count, and two in a row are told as two.
    banner.Clicked().Raise();
    banner.Clicked().Raise();
    EXPECT_EQ(std::exchange(journal, {}), "fb mediation_click\nfb mediation_click\n");
    ads->AdImpression().Raise(
        CustomAdImpressionInfo(Attribution::AdRevenueMediation::AppLovinMax, "yard", 0.01, "net", "banner", "unit"));
    EXPECT_EQ(std::exchange(journal, {}), "mmp revenue net 1 0.01 USD banner\n");
}

TEST_F(BusinessRulesTest, TellWhereThePlayerCameFrom)
{
    StartRules();
    auto& attribution = *Core::GetService<TestAttribution>();
    struct Case {
        Attribution::Parameters data;
        std::string source;
        std::string properties;
    };
    // No data leaves the source unknown and tells analytics nothing. A media_source counts when
    // the status is Non-organic; without it, or with the status Organic, the player is organic.
    // The value of af_ad is told as creative.
    for (const auto& [data, source, properties] : {
             Case{{}, "unknown", ""},
             Case{{{"af_status", "Non-organic"}, {"media_source", "net"}, {"campaign", "c"}, {"af_ad", "a"}}, "net",
                 "property: ad_network net\nproperty: campaign c\nproperty: creative a\n"},
             Case{{{"af_status", "Non-organic"}}, "organic", "property: ad_network organic\n"},
             Case{{{"af_status", "Organic"}, {"media_source", "net"}}, "organic", "property: ad_network organic\n"},
         }) {
        attribution.ConversionDataReceived().Raise(data);
        EXPECT_EQ(MediaSource(), source);
        EXPECT_EQ(TakeAnalytics(), properties);
    }
    // A failure tells analytics unknown but leaves the remembered source alone. The organic
    // expected below comes from the last case, so the order of the cases matters.
    attribution.ConversionDataFailed().Raise("no net");
    EXPECT_TRUE(world.HasLogged("Fail to received conversion data with error => no net"));
    EXPECT_EQ(TakeAnalytics(), "property: ad_network unknown\n");
    EXPECT_EQ(MediaSource(), "organic");
}

TEST_F(BusinessRulesTest, KnowTheDevice)
{
    // 1200 by 540 pixels at 200 dots per inch make 6 by 2.7 inches, which is no tablet. The screen
    // is simulated before StartRules, since the device is judged during the start.
    Engine::Display::SimulateScreen(
        Engine::ScreenInfo{.width = 1200, .height = 540, .dotsPerInch = 200, .deviceModel = "P7"});
    EXPECT_FALSE(BasicAnalyticsTracking::IsTablet());
    StartRules(R"({"HIGH_PERFORMANCE_DEVICES":"P6,P7","HIGH_PERFORMANCE_APPSFLYER_TRACKING":"TRUE"})");
    EXPECT_EQ(Preferences::GetInt("event_no_tablet_tracked"), 1);
    EXPECT_EQ(Preferences::GetInt("event_high_performance_device_tracked"), 1);
    EXPECT_EQ(journal, "fb high_performance_device\nmmp high_performance_device\n");
    Engine::Display::SimulateScreen({});
    EXPECT_TRUE(BasicAnalyticsTracking::IsTablet());
}

TEST(BusinessRulesAttributionData, TellsTheVersionsOfTheAdvertisingModules)
{
    struct Case {
        const char* modules;
        Attribution::AdditionalData data;
    };
    // With an empty list the versions are blank or dashes and ads ends in AL; an ironsource entry
    // brings its version and IS. What follows the slash in 2.1.0/new is dropped, and an entry
    // without a version does not disturb the others.
    for (const auto& [modules, data] : {
             Case{"[]", {{"ads", " AL"}, {"af", ""}, {"cp", "- -"}}},
             Case{R"([{"id":"ironsource","version":"8.2.0"},{"id":"appsflyer_sdk","version":"6.1"},
                     {"id":"crosspromo","version":"2.1.0/new"},{"id":"advertisements_pattern_selector"}])",
                 {{"ads", "8.2.0 IS"}, {"af", "6.1"}, {"cp", "2.1.0 pt"}}},
             {"", {{"ads", "1.0.0 IS"}, {"af", "1.0.0"}, {"cp", "1.0.0 pt"}}}, // As the game is delivered.
         }) {
        // A new world and new folders, so a versions file written for one case is not there for
        // the next. Core is not started: its described types are enough for the static call.
        const TestWorld world;
        const TestFolders folders;
        DescribeCore(Engine::Types::Registry());
        if (*modules)
            TestFolders::Write(folders.content / "Core/CoreModuleVersions.json", modules);
        EXPECT_EQ(BusinessLogicAttributionAdditionalDataSource::GetAdditionalData(), data);
    }
}

TEST_F(BusinessRulesTest, RememberThatTheUserPays)
{
    StartRules();
    int purchases = 0;
    const auto made = Rules().PurchaseMade().Subscribe([&] { purchases++; });
    EXPECT_FALSE(Rules().HasMadePurchase());
    Rules().TrackCustomPurchase(2, "USD", "coins");
    EXPECT_TRUE(Rules().HasMadePurchase());
    EXPECT_EQ(purchases, 1);
    EXPECT_EQ(TakeAnalytics(), "event: purchase {content_id=coins, currency=USD, value=2}\n");
    Rules().ClearPurchaseStatus();
    EXPECT_FALSE(Rules().HasMadePurchase());
}

TEST_F(BusinessRulesTest, CountWhatTheyCannotReport)
{
    BreakAnalytics();
    StartRules();
    int purchases = 0;
    const auto made = Rules().PurchaseMade().Subscribe([&] { purchases++; });
    Rules().TrackCustomPurchase(2, "USD", "coins");
    EXPECT_TRUE(Rules().HasMadePurchase());
    EXPECT_EQ(purchases, 1);
    // 0.15 passes 0.1 for analytics as well, but that event is lost in the exception, so the
    // social network's line stands alone.
    EXPECT_EQ(Earn(0.15), "fb ad_revenue_0_10_usd; ");
    Core::GetService<TestAttribution>()->ConversionDataReceived().Raise(
        {{"af_status", "Non-organic"}, {"media_source", "net"}});
    EXPECT_EQ(MediaSource(), "net");
    // The exception is caught on its way out of the service and becomes a logged problem, which
    // the test has to expect.
    world.ExpectProblem("An exception left Halvern::Firebase::IFirebaseService: The analytics are broken.");
}

TEST_F(BusinessRulesTest, LoseNothingButWhatTheOneWhoThrowsIsTold)
{
    StartRules("{}", R"("useDynamicRevenueFb":true,"useDynamicRevenueMmp":true,"importFirebaseConfig":false,
        "mmpAdRevenueThresholds":{"thresholds":[0.1],"eventsEnabled":true})");
    for (const auto& [service, told] :
        {std::pair{"attribution", "event: ad_revenue_over_0_1; fb ad_revenue_0_10_usd; fb ad_revenue_dynamic_fb; "},
            {"social network", "event: ad_revenue_over_0_1; mmp ad_revenue_over_0_1; mmp ad_revenue_dynamic_mmp; "}}) {
        SCOPED_TRACE(service);
        Preferences::DeleteAll();
        // Set after the deletion and before the restart, so the service already throws while Core
        // starts, as TestAttribution does when asked for its conversion status.
        broken = service;
        Restart();
        ASSERT_TRUE(Core::IsInitialized());
        EXPECT_EQ(Earn(0.15), told);
    }
    // Restart drops earlier problems, so this one stems from the last Earn. The name left in
    // broken is cleared by the next RemoteRun.
    world.ExpectProblem("Service: It is broken.");
}
