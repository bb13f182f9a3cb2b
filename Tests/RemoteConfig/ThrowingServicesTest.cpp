#include "RemoteRun.h"

#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Engine/Types/Describe.h"
#include "Platform/Attribution/AppsFlyerService.h"
#include "RemoteConfig/BusinessRules/CustomAdImpressionInfo.h"

namespace Halvern {
static void DescribeServices(Engine::Types& types)
{
    DESCRIBE(AppsFlyerListener);
    DESCRIBE(AppsFlyerService);
    DESCRIBE(AndroidFirebaseCrashlyticsService);
    DESCRIBE(FacebookService);
    DESCRIBE(AttributionStandIn);
    DESCRIBE(FirebaseStandIns);
    DESCRIBE(SocialNetworkStandIn);
}
} // namespace Halvern

using namespace Halvern;

namespace {

template<class T>
class Neighbour : public CoreService<T> {
    void Initialize() final { }
    void Deinitialize() final { }
};

struct TestMetadata final : Neighbour<Metadata::IApplicationMetadataService> {
    std::string StoreApplicationIdentifier() const override
    {
        MayThrow("metadata");
        return "town";
    }
    std::string GetPrivacyPolicyUrl(bool) const override { return {}; }
    std::string GetTermsOfServiceUrl(bool) const override { return {}; }
};

// Calls no MayThrow, so it answers even while the others are broken: a default consent status, and
// a task that ends at once with default values.
struct TestAdvertisingId final : Neighbour<Privacy::IAdvertisingIdService> {
    Engine::Event<Privacy::ConsentStatus>& ConsentStatusChanged() override { return changed; }
    Engine::Task<Privacy::AdvertisingIdInfo> GetAdvertisingIdInfoAsync() override { co_return {}; }
    Privacy::ConsentStatus GetCachedConsentStatus() const override { return {}; }
    Engine::Event<Privacy::ConsentStatus> changed;
};

struct TestMessages final : Neighbour<Firebase::IFirebaseMessagingService> {
    Engine::Event<const Data*>& MessageReceived() override { return received; }
    Engine::Event<const std::string&>& TokenReceived() override { return tokenReceived; }
    const Data& LastMessageData() const override { return data; }
    void ClearMessages() override { }
    // Throws only when the token is asked for. The event tokenReceived stays usable, so a token
    // can still arrive from a neighbour that fails here.
    const std::string& PushToken() const override
    {
        MayThrow("messages");
        return token;
    }
    void FetchMessages() override { }
    void ManualRegisterNotification() override { }
    Data data;
    std::string token = "first";
    Engine::Event<const Data*> received;
    Engine::Event<const std::string&> tokenReceived;
};

struct TestAds final : Neighbour<Advertisements::IAdvertisementsService> {
    // When it does not throw, it finds no controller, so callers get null in the good phase too.
    Advertisements::IAdUnitControllerBase* FindController(const Engine::Type&) override
    {
        MayThrow("advertisements");
        return nullptr;
    }
    std::unique_ptr<Advertisements::ISelector> GetSelector(const Engine::Type&) override { return nullptr; }
    Engine::Event<const Advertisements::IAdImpressionInfo&>& AdImpression() override { return impression; }
    Engine::Event<bool>& FullscreenAdShown() override { return shown; }
    Engine::Event<const Advertisements::IAdImpressionInfo&> impression;
    Engine::Event<bool> shown;
};

struct ThrowingServices : RemoteRun {
    ThrowingServices()
    {
        // The registry is held by reference, so these entries stay visible to everything in the
        // process until the destructor puts the old ones back.
        auto& types = Engine::Types::Registry();
        DescribeServices(types);
        types.Add<TestMetadata>("Tests.Metadata").Base<Metadata::IApplicationMetadataService>();
        types.Add<TestAdvertisingId>("Tests.AdvertisingId").Base<Privacy::IAdvertisingIdService>();
        types.Add<TestMessages>("Tests.Messages").Base<Firebase::IFirebaseMessagingService>();
        types.Add<TestAds>("Tests.Ads").Base<Advertisements::IAdvertisementsService>();
    }
    ~ThrowingServices() override { Engine::Types::Registry() = others; }
    const Engine::Types others = Engine::Types::Registry(); // All that other tests are to find.
};

} // namespace

TEST_F(ThrowingServices, KeepNoOtherFromStarting)
{
    BreakAnalytics();
    BreakRemoteValues();
    // Has to be set before Start, so that the neighbours already throw when the starting services
    // first ask them.
    broken = "all";
    Start(R"("businessLogic":{})"); // Expects that all services start that the game cannot do without.
    EXPECT_TRUE(Core::GetService<Social::IFacebookService>()->IsInitialized());

    // What the neighbours tell later counts.
    broken.clear();
    Consents().Answer(ConsentStatus::Granted);
    world.RunFrames(3);
    EXPECT_TRUE(Core::GetService<Attribution::AppsFlyerService>()->IsAttributionProviderStarted());
    EXPECT_TRUE(world.HasLogged("Crash reports: setCrashlyticsCollectionEnabled true"));
    Core::GetService<Advertisements::IAdvertisementsService>()->AdImpression().Raise(
        BusinessLogic::CustomAdImpressionInfo(
            Attribution::AdRevenueMediation::Direct, "yard", 0.01, "net", "banner", "unit"));
    EXPECT_EQ(Preferences::GetText("QUIX_LIFETIME_REVENUE"), "0.01");

    broken = "all";
    // Starts again from the callback of the shutdown, so the new start follows the end of the old
    // one. The neighbours are broken once more by then.
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(3);
    // An assertion rather than an expectation, because the lines below use a service without
    // checking for null.
    ASSERT_TRUE(Core::IsInitialized());
    EXPECT_TRUE(world.HasLogged("An exception left Halvern::Firebase::IFirebaseMessagingService: It is broken."));
    // Empties the log, so that the token update looked for below can only come from the token
    // raised here and not from the restart.
    world.TakeLog();
    Core::GetService<TestMessages>()->tokenReceived.Raise("second");
    EXPECT_TRUE(world.HasLogged("Attribution: updateServerUninstallToken"));
}
