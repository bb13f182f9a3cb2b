#include "AdUnitRun.h"

#include "Advertisements/Mediation/AdUnitManager.h"
#include "Advertisements/Mediation/LevelPlayInitializer.h"
#include "Advertisements/Mediation/StandIn/MediationSdk.h"
#include "Advertisements/Selectors/Selection.h"
#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/StandIns/StandInScreen.h"

using Engine::StandInScreen;
using testing::ElementsAre;

namespace Halvern::Advertisements {
namespace {

using namespace Attribution;
using namespace Privacy;
using LevelPlay::MediationSdk;

// Gives consent answers that a test dictates, without showing any view. Two statuses are kept
// apart, one for legal consent and one for the advertising identifier, so that a test can answer
// one and leave the other open.
class ScriptedConsent final : public CoreService<IConsentService> {
public:
    Engine::Event<ConsentType>& ConsentChanged() override { return consentChanged; }
    Engine::Event<ConsentType, const std::string&, ConsentStatus>& ConsentStatusChanged() override { return changed; }
    Engine::Event<const std::string&>& AskForConsentFailed() override { return failed; }
    // Whatever type is asked for, the single entry carries the identifier's status. The legal
    // status is only told by GetConsentStatus.
    std::vector<Consent> GetConsents(ConsentType consentType) override { return {{consentType, "", identifier}}; }
    ConsentStatus GetConsentStatus(const std::string& /*serviceId*/) const override { return legal; }
    // Any legal answer counts as having been asked, a denial too. Answering for the identifier
    // alone leaves this false.
    bool DidAskForConsent(ConsentType /*consentType*/) const override { return legal != ConsentStatus::Unknown; }
    Engine::Task<ConsentViewResult> AskForConsentAsync(ConsentType /*consentType*/) override { co_return {}; }
    Engine::Task<ConsentViewResult> OpenConsentManagementAsync() override { co_return {}; }

    // The status is stored before the event is raised, so a handler that asks back during the
    // event already gets the new answer. Every type but Legal lands in the identifier.
    void Answer(ConsentType type, ConsentStatus status)
    {
        (type == ConsentType::Legal ? legal : identifier) = status;
        consentChanged.Raise(type);
    }

    // Being static, both would carry over from one test to the next if the fixture's constructor
    // did not set them anew.
    static inline ConsentStatus identifier;
    static inline ConsentStatus legal;

protected:
    void Initialize() override { }
    void Deinitialize() override { }

private:
    Engine::Event<ConsentType> consentChanged;
    Engine::Event<ConsentType, const std::string&, ConsentStatus> changed;
    Engine::Event<const std::string&> failed;
};

class ScriptedAttribution final : public CoreService<IAttributionService> {
public:
    // Conversion data and deep links share one event object, and likewise one for their failures.
    // Nothing here raises them.
    Engine::Event<const Parameters&>& ConversionDataReceived() override { return data; }
    Engine::Event<const std::string&>& ConversionDataFailed() override { return failed; }
    Engine::Event<const Parameters&>& DeepLinkDataReceived() override { return data; }
    Engine::Event<const std::string&>& DeepLinkDataFailed() override { return failed; }
    Engine::Event<>& AttributionProviderStarted() override { return started; }
    ConversionStatus ConversionDataStatus() const override { return {}; }
    bool IsAttributionProviderStarted() const override { return hasStarted; }
    std::string UniqueDeviceId() const override { return "device 7"; }
    const Parameters& ConversionData() const override { return none; }
    Attribution::DeepLinkStatus DeepLinkDataStatus() const override { return {}; }
    const Parameters& DeepLinkData() const override { return none; }
    // Only raises the event and leaves hasStarted as it is. Whoever waits for the start has to
    // react to the event, as asking again would still give false.
    void StartAttributionProvider() override { started.Raise(); }
    void SetCustomUserId(const std::string& /*customUserId*/) override { }
    void SendEvent(const std::string& /*eventName*/, const Parameters& /*parameters*/) override { }
    void LogAdRevenue(const std::string&, AdRevenueMediation, double, const std::string&, const Parameters&) override {
    }
    void SetAdditionalData(const Parameters& /*additionalData*/) override { }

    static inline bool hasStarted;

protected:
    void Initialize() override { }
    void Deinitialize() override { }

private:
    Parameters none;
    Engine::Event<const Parameters&> data;
    Engine::Event<const std::string&> failed;
    Engine::Event<> started;
};

class Mediation : public AdUnitRun {
protected:
    Mediation()
    {
        // Registered under ICoreService, by which the core can find them as services of the test.
        Engine::Types::Registry().Add<ScriptedConsent>("Tests.ScriptedConsent").Base<ICoreService>();
        Engine::Types::Registry().Add<ScriptedAttribution>("Tests.ScriptedAttribution").Base<ICoreService>();
        ScriptedConsent::identifier = ScriptedConsent::legal = ConsentStatus::Granted;
        ScriptedAttribution::hasStarted = true;
    }

    static IAdvertisementsService& Service() { return *Core::GetService<IAdvertisementsService>(); }
    static IRewardedController& Rewarded()
    {
        return *AdvertisementsServiceExtensions::GetRewardedController(&Service());
    }
};

TEST_F(Mediation, PaysForARewardedAdvertisementOnlyAfterItsCountdown)
{
    std::vector<bool> fullscreen;
    std::vector<std::string> impressions;
    // Declared after the two vectors that the handlers write to, so it is destroyed before them.
    Engine::Subscriptions listening;
    Service().FullscreenAdShown().Subscribe(listening, [&](bool isShown) { fullscreen.push_back(isShown); });
    Service().AdImpression().Subscribe(listening, [&](const IAdImpressionInfo& info) {
        EXPECT_GT(info.Revenue(), 0);
        impressions.push_back(info.Mediation() + " " + info.AdFormat() + " " + info.Placement());
    });
    world.Run(2s);
    ASSERT_TRUE(Rewarded().IsReady());

    // At 0.02 seconds a frame, 1.0 makes 50 frames and 11.0 makes 550. The first advertisement is
    // closed well before the ten seconds of its countdown, the second just after them.
    for (const double watched : {1.0, 11.0}) {
        std::string outcome;
        Rewarded().Show([&](IRewardedAdResult& result) { outcome = result.ToString(); }, "shop");
        ASSERT_NE(StandInScreen::Current(), nullptr);
        world.RunFrames(static_cast<int>(watched / 0.02));
        // However long it was watched, the result is handed over only when the screen closes.
        EXPECT_EQ(outcome, "");
        StandInScreen::Current()->Answer(Engine::StandInAnswer::Closed);
        EXPECT_THAT(outcome, testing::HasSubstr(watched > 10 ? "WasRewarded: True" : "WasRewarded: False"));
        EXPECT_EQ(StandInScreen::Current(), nullptr);
        // Leaves time for the next advertisement to load, without which the second round could not
        // show one.
        world.Run(5s);
        EXPECT_TRUE(Rewarded().IsReady());
    }
    // Closing early costs the reward but not the impression: both rounds report one, and both
    // report the screen's opening and closing.
    EXPECT_THAT(fullscreen, ElementsAre(true, false, true, false));
    EXPECT_THAT(impressions, ElementsAre("LevelPlay rewarded shop", "LevelPlay rewarded shop"));
}

TEST_F(Mediation, StartsOnceConsentAndUserAreKnown)
{
    ScriptedConsent::identifier = ScriptedConsent::legal = ConsentStatus::Unknown;
    ScriptedAttribution::hasStarted = false;
    auto& consents = *Core::GetService<ScriptedConsent>();
    // Bound once and read after each step, so later changes in the SDK show through it.
    const MediationSdk& sdk = MediationSdk::Current();
    world.Run(1s);
    consents.Answer(ConsentType::AdvertisingIdentifier, ConsentStatus::Denied);
    // The answer about the identifier alone must pass nothing on to the SDK.
    EXPECT_EQ(sdk.consent, std::nullopt);
    // The identifier stays denied, yet the SDK is told true: what it hears follows the legal
    // answer.
    consents.Answer(ConsentType::Legal, ConsentStatus::Granted);
    EXPECT_EQ(sdk.consent, true);
    EXPECT_EQ(sdk.metaData.at("do_not_sell"), "false");
    world.Run(1s);
    // Consent alone does not start the SDK, since the user id is still missing while attribution
    // has not started.
    EXPECT_FALSE(sdk.isInitialized);

    Core::GetService<ScriptedAttribution>()->StartAttributionProvider();
    world.Run(1s);
    EXPECT_TRUE(sdk.isInitialized);
    EXPECT_EQ(sdk.userId, "device 7");
    // A change of mind has to reach an SDK that is already running, in the consent and in the sale
    // flag, which is its opposite.
    consents.Answer(ConsentType::Legal, ConsentStatus::Denied);
    EXPECT_EQ(sdk.consent, false);
    EXPECT_EQ(sdk.metaData.at("do_not_sell"), "true");
}

TEST_F(Mediation, StartsAgainAfterFailures)
{
    // Two starts fail, so the SDK is still down after a second. The following minute has to hold
    // the further attempts and the loading of an advertisement.
    Configure(R"(, "mediationStandIn": {"failedStarts": 2})");
    Service();
    world.Run(1s);
    EXPECT_FALSE(MediationSdk::Current().isInitialized);
    world.Run(60s);
    EXPECT_TRUE(Rewarded().IsReady());
}

TEST_F(Mediation, AsksAgainForALoadThatIsNeverAnswered)
{
    // Five loads get no answer at all, neither success nor failure, so the provider must give up
    // waiting by itself. The long run leaves room for those waits one after another.
    Configure(R"(, "mediationStandIn": {"lostLoads": 5})");
    Service();
    world.Run(3s);
    EXPECT_FALSE(Rewarded().IsReady());
    world.Run(300s);
    EXPECT_TRUE(Rewarded().IsReady());
}

TEST_F(Mediation, SurvivesARestartOfTheServices)
{
    // With the legal answer open, the first restart hits services that are still waiting for
    // consent. The second hits services that already run.
    ScriptedConsent::legal = ConsentStatus::Unknown;
    Service();
    world.Run(1s);
    for (const ConsentStatus answer : {ConsentStatus::Granted, ConsentStatus::Denied}) {
        // Initialize is called from the callback of Deinitialize, so that the new start follows
        // the end of the old services.
        Core::Deinitialize([] { Core::Initialize(); });
        world.Run(1s);
        // The service is fetched anew in each round, as the one from before the restart may be
        // gone. The second round begins with Granted still in the static field and changes it to
        // Denied.
        Core::GetService<ScriptedConsent>()->Answer(ConsentType::Legal, answer);
        EXPECT_EQ(MediationSdk::Current().consent, answer == ConsentStatus::Granted);
        EXPECT_EQ(Core::GetService<UserJourney::IUserJourneyService>()->UserId(), "device 7");
        world.Run(3s);
        // Denied consent must not keep advertisements from loading.
        EXPECT_TRUE(Rewarded().IsReady());
    }
}

TEST_F(Mediation, ShowsTheBannerBelowTheGameUntilItIsHidden)
{
    auto& banners = *AdvertisementsServiceExtensions::GetBannerController(&Service());
    const auto strips = [] { return Engine::Scenes::FindAll<StandInScreen>().size(); };
    banners.Show();
    world.Run(3s);
    EXPECT_EQ(strips(), 1u);
    EXPECT_EQ(StandInScreen::Current(), nullptr);
    banners.Hide();
    // Long enough to show that a hidden banner does not come back by itself. The minute after the
    // second Show proves likewise that no further strip is added to the first.
    world.Run(30s);
    EXPECT_EQ(strips(), 0u);
    banners.Show();
    world.Run(60s);
    EXPECT_EQ(strips(), 1u);
}

TEST_F(Mediation, TellsEachTimeThatNothingIsFound)
{
    Configure(R"(, "mediationStandIn": {"noFillShare": 1})");
    const auto& providers = AdvertisementsServiceExtensions::GetInterstitialController(&Service())->Providers();
    // Failures of the first loads pass before anyone counts, so that the three requests below must
    // bring their own.
    world.Run(2s);
    // The search result is dereferenced unchecked, so the list has to hold a mediation provider.
    IAdUnitProviderBase& mediation = **std::ranges::find_if(providers, Selectors::IsMediation); // Others may find some.
    int failures = 0;
    const auto counting =
        mediation.StateChanged().Subscribe([&](AdState state) { failures += state == AdState::PrepareFailed; });
    for (int i = 0; i < 3; i++) {
        mediation.Prepare("shop");
        world.Run(2s);
    }
    EXPECT_FALSE(mediation.IsReady());
    // At least three, since the provider may also fail in loads that were not asked for here.
    EXPECT_GE(failures, 3);
}

} // namespace
} // namespace Halvern::Advertisements
