#include "Core/Advertisements/AdResultBase.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Engine/Objects/Scene.h"
#include "Platform/LegacyFacade/QuixSDK.h"
#include "PlatformRun.h"

#include <gmock/gmock.h>

using namespace Halvern;
using namespace Halvern::Advertisements;
using testing::ElementsAre;
using testing::IsEmpty;
using Thornlake::Quixline::NotImplementedException;
using Thornlake::Quixline::QuixSDK;

namespace {

// An ad unit that notes what it is asked for, and whose events the test raises.
template<class Controller, class T>
class TestUnit final : public Controller {
public:
    AdState State() const override { return AdState::Default; }
    Engine::Event<AdState>& StateChanged() override { return stateChanged; }
    // Answers from a field that the test sets, so a unit does not become ready by being prepared.
    bool IsReady() override { return isReady; }
    bool IsShowing() const override { return false; }
    Engine::Event<bool>& AvailabilityChanged() override { return availabilityChanged; }
    void Initialize() override { }
    void Initialize(std::vector<std::unique_ptr<IAdUnitProvider<T>>>, std::unique_ptr<ISelector>) override { }
    void Deinitialize() override { }
    // Prepare and Show write to the same list, so the order of the requests can be compared as
    // well.
    void Prepare(const std::string& placement) override { asked.push_back("prepare " + placement); }
    // The overloads that take a callback neither note the request nor call back, so a request that
    // came this way would be missing from asked.
    void Prepare(std::function<void(bool)>, const std::string&) override { }
    void Show(const std::string& placement) override { asked.push_back("show " + placement); }
    void Show(std::function<void(T&)>, const std::string&) override { }
    void ShowForAnyResult(std::function<void(IAdResult&)>, const std::string&) override { }
    IAdUnitProviderBase* CurrentProvider() const override { return nullptr; }
    const AdProviders& Providers() const override { return providers; }
    Engine::Event<>& Ready() override { return ready; }
    Engine::Event<>& PrepareFailed() override { return prepareFailed; }
    Engine::Event<>& WillShow() override { return willShow; }
    Engine::Event<>& Showing() override { return showing; }
    Engine::Event<>& ShowFailed() override { return showFailed; }
    Engine::Event<>& Clicked() override { return clicked; }
    Engine::Event<T&>& Finished() override { return finished; }

    bool isReady = false;
    std::vector<std::string> asked;
    AdProviders providers;
    Engine::Event<AdState> stateChanged;
    Engine::Event<bool> availabilityChanged;
    Engine::Event<> ready, prepareFailed, willShow, showing, showFailed, clicked;
    Engine::Event<T&> finished;
};

class TestAdvertisements final : public CoreService<IAdvertisementsService> {
public:
    // Types are compared by the address of their Engine::Type object. A type other than these two
    // gets nullptr, so the facade has to cope with a unit that does not exist.
    IAdUnitControllerBase* FindController(const Engine::Type& resultType) override
    {
        if (&resultType == &Engine::TypeOf<IRewardedAdResult>())
            return &rewarded;
        return &resultType == &Engine::TypeOf<IInterstitialAdResult>() ? &interstitial : nullptr;
    }
    std::unique_ptr<ISelector> GetSelector(const Engine::Type&) override { return nullptr; }
    Engine::Event<const IAdImpressionInfo&>& AdImpression() override { return adImpression; }
    Engine::Event<bool>& FullscreenAdShown() override { return fullscreenAdShown; }

    TestUnit<IRewardedController, IRewardedAdResult> rewarded;
    TestUnit<IInterstitialController, IInterstitialAdResult> interstitial;

private:
    void Initialize() override { }
    void Deinitialize() override { }

    Engine::Event<const IAdImpressionInfo&> adImpression;
    Engine::Event<bool> fullscreenAdShown;
};

class LegacyFacade : public PlatformRun {
protected:
    LegacyFacade()
    {
        // Must come before Start, so that the service is known when the services are set up.
        Engine::Types::Registry().Add<TestAdvertisements>("Tests.Advertisements").Base<ICoreService>();
        Start(R"({"consent":{}})");
        // The handler copies name, because the parameters of note are gone by the time an event is
        // raised.
        const auto note = [this](Engine::Event<>& event, const char* name) {
            event.Subscribe(subscriptions, [this, name] { heard.emplace_back(name); });
        };
        note(QuixSDK::VideoSuccessEvent(), "success");
        note(QuixSDK::VideoFailEvent(), "fail");
        note(QuixSDK::VideoCancelEvent(), "cancel");
        note(QuixSDK::InterstitialCloseEvent(), "close");
        note(QuixSDK::BackFromBackgroundEvent(), "back");
    }
    // Looked up anew on each call, so that after a restart the events are raised on the service
    // that runs now.
    static TestAdvertisements& Ads() { return *Core::GetService<TestAdvertisements>(); }
    // The result lives on the stack and is passed by reference, so a handler may use it during
    // Raise but must not keep it.
    void FinishVideo(bool wasSuccess, bool wasRewarded)
    {
        RewardedAdResult result("default");
        result.SetWasSuccess(wasSuccess);
        result.SetWasRewarded(wasRewarded);
        Ads().rewarded.finished.Raise(result);
    }

    std::vector<std::string> heard;
    Engine::Subscriptions subscriptions;
};

} // namespace

TEST_F(LegacyFacade, TellsOfAdvertisementsAsLongAsTheServicesRun)
{
    EXPECT_EQ(&QuixSDK::Instance(), &QuixSDK::Instance());
    // A video with success and reward is heard as "success", one with success but no reward as
    // "cancel", and one with neither as "fail".
    FinishVideo(true, true);
    FinishVideo(true, false);
    FinishVideo(false, false);
    InterstitialAdResult closed("default");
    Ads().interstitial.finished.Raise(closed); // It has failed.
    closed.SetWasSuccess(true);
    // Raised twice but heard once as "close": the facade keeps quiet about an interstitial without
    // success.
    Ads().interstitial.finished.Raise(closed);
    // Pausing and resuming together give a single "back".
    Engine::World::Current().Pause(true);
    Engine::World::Current().Pause(false);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("success", "cancel", "fail", "close", "back"));

    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(10);
    // Exactly one "success" shows that the facade has followed the restart and is not connected
    // twice. The test's own subscriptions to the facade have lasted through it.
    FinishVideo(true, true);
    EXPECT_THAT(heard, ElementsAre("success"));
}

TEST_F(LegacyFacade, CanBeAskedForByWhoHearsOfItsStart)
{
    // Facebook gets its start and two frames before anybody subscribes below.
    Core::GetService<Social::IFacebookService>()->InitializeSdk();
    world.RunFrames(2);
    std::vector<QuixSDK*> found;
    // Calls Instance() again from inside an event. By the time the outer call below has returned,
    // both events must have been heard once, and both inner calls must have got the very object
    // that the outer call returns.
    const auto ask = [&] { found.push_back(&QuixSDK::Instance()); };
    QuixSDK::InitializationStartEvent().Subscribe(subscriptions, ask);
    QuixSDK::FbInitComplete().Subscribe(subscriptions, ask);
    QuixSDK& instance = QuixSDK::Instance();
    EXPECT_THAT(found, ElementsAre(&instance, &instance));
}

TEST_F(LegacyFacade, PassesRequestsOn)
{
    // Passed on although the unit is not ready: the facade does not hold a request back.
    QuixSDK::ShowRewarded("shop");
    EXPECT_FALSE(QuixSDK::IsRewardedReady("shop", true));
    Ads().rewarded.isReady = true;
    EXPECT_TRUE(QuixSDK::IsRewardedReady("shop", true));
    // Two questions about readiness, one before and one after the unit became ready, leave one
    // "prepare" between them.
    EXPECT_THAT(Ads().rewarded.asked, ElementsAre("show shop", "prepare shop"));
    // Ends without an exception, and the request does not go to the interstitial unit instead.
    QuixSDK::ShowBanner(); // There is no such unit.
    EXPECT_THAT(Ads().interstitial.asked, IsEmpty());
    EXPECT_FALSE(QuixSDK::HasConversionData());

    EXPECT_THROW(QuixSDK::ShowMoreGames(), NotImplementedException);
    try {
        // Written as try and catch because the text is compared too. If nothing is thrown, FAIL
        // leaves the test at once and the lines further down do not run.
        QuixSDK::GetParameter("x");
        FAIL();
    } catch (const NotImplementedException& exception) {
        EXPECT_STREQ(exception.what(), "Configuration from QuixSDK is no longer supported. Use Core.Config instead.");
    }
    QuixSDK::ShowWifiSettings();
    EXPECT_EQ(Engine::StandInScreen::Current()->Request().title, "android.settings.WIFI_SETTINGS");
}
