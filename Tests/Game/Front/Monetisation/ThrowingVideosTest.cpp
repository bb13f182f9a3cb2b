/*
 * Runs the whole game against an ad provider, an advertisements service and a remote configuration
 * that throw on demand, and checks that a video request still answers its caller. The global name
 * broken picks the call that throws, and the doubles hand their names to Enter, so a test turns a
 * failure on or off by assigning it. The service double also stands in as the store service and
 * forwards to the delivered service, so the real controllers do the work. Settings and remote
 * values have to be in place before the world starts.
 */
#include "Advertisements/AdvertisementsService.h"
#include "Advertisements/Selectors/FirstReadySelector.h"
#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/StateEventBase.h"
#include "Core/Services/Interfaces/IStoreService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Sound/Mixer.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace Halvern::Advertisements;

namespace {

// What others have plugged in throws in the call that is named here.
std::string_view broken;

// Compares by text, so a test must spell the call as the doubles do. A name that no double passes,
// such as "none" or "the bonus", makes nothing throw.
void Enter(const char* call)
{
    if (call == broken)
        throw std::runtime_error("is broken");
}

// Each video is watched to its end at once.
class OwnVideos final : public StateEventBase<IAdUnitProvider<IRewardedAdResult>> {
    void Initialize() override { }
    void Deinitialize() override { }
    void Prepare(const std::string& /*placement*/) override { SetState(AdState::Ready); }
    void Show(const std::string& placement) override
    {
        // Comes before any change, so a broken Show leaves the state at Ready and makes no result.
        Enter("Show");
        result = std::make_shared<RewardedAdResult>(placement);
        SetState(AdState::WillShow);
        SetState(AdState::Showing);
        // Both flags are set before Finished, so that whoever reacts to that state and asks for
        // the result finds it rewarded.
        result->SetWasSuccess(true);
        result->SetWasRewarded(true);
        SetState(AdState::Finished);
    }
    bool IsReady() override
    {
        Enter("IsReady");
        return State() == AdState::Ready;
    }
    double ExpectedRevenue() override { return 0; }
    std::shared_ptr<IRewardedAdResult> CurrentResult() override
    {
        Enter("CurrentResult");
        return result;
    }

    std::shared_ptr<IRewardedAdResult> result;
};

class OwnValues final : public Halvern::Firebase::IFirebaseRemoteConfig {
    using Values = Halvern::Firebase::RemoteValues;

    void Initialize() override { }
    void Deinitialize() override { }
    Event<>& FirebaseRemoteConfigInitializedSuccessful() override { return event; }
    Event<const Values&>& RemoteConfigLoadingSucceeded() override { return loaded; }
    Event<>& RemoteConfigLoadingFailed() override { return event; }
    Event<const Values&, const std::vector<std::string>&>& RemoteConfigUpdated() override { return updated; }
    bool IsRemoteConfigInitialized() const override { return true; }
    bool IsRemoteConfigLoaded() const override { return true; }
    bool IsFetching() const override { return false; }
    const Values& RemoteConfig() const override
    {
        Enter("RemoteConfig");
        return values;
    }
    void FetchRemoteConfig() override { }
    // Answers within the call, before it returns; the failure callback is never used.
    void FetchRemoteConfig(FetchSucceeded succeeded, std::function<void()> /*failed*/) override { succeeded(values); }
    Engine::Task<std::optional<Values>> FetchRemoteConfigAsync() override { co_return values; }

    Values values{{"CORE_CONFIG_DIFF", ""}, {"_GAME_VERSION_ON_STORE", "1.0.0"}};
    Event<> event;
    Event<const Values&> loaded;
    Event<const Values&, const std::vector<std::string>&> updated;
};

// Stands before the delivered service, since it starts as the store does.
class OwnAdvertisements final : public Halvern::Store::IStoreService, public IAdvertisementsService {
    bool IsInitialized() const override { return isStarted; }
    void StartService() override
    {
        // Set before the event is raised, so a listener that asks IsInitialized from its handler
        // gets true.
        isStarted = true;
        event.Raise();
    }
    void StopService() override { isStarted = false; }
    // The five notifications share one event, so the single Raise in StartService reaches the
    // subscribers of each.
    Event<>& WillInitialize() override { return event; }
    Event<>& InitializationSucceeded() override { return event; }
    Event<>& InitializationFailed() override { return event; }
    Event<>& WillDeinitialize() override { return event; }
    Event<>& Deinitialized() override { return event; }

    // Asks for the concrete class. A lookup by the interface could lead back to this object, and
    // forwarding would then call itself without end.
    static IAdvertisementsService& Delivered() { return *Core::GetService<AdvertisementsService>(); }
    IAdUnitControllerBase* FindController(const Engine::Type& resultType) override
    {
        Enter("FindController");
        return Delivered().FindController(resultType);
    }
    std::unique_ptr<ISelector> GetSelector(const Engine::Type& resultType) override
    {
        return Delivered().GetSelector(resultType);
    }
    Event<const IAdImpressionInfo&>& AdImpression() override { return Delivered().AdImpression(); }
    Event<bool>& FullscreenAdShown() override { return Delivered().FullscreenAdShown(); }

    bool isStarted = false;
    Event<> event;
};

// The whole game with these three.
struct ThrowingVideos : testing::Test {
    // The type is registered under the same name that the settings give as storeServiceType; the
    // two strings have to stay equal.
    ThrowingVideos()
    {
        ownTypes.Add<OwnAdvertisements>("Tests.OwnAdvertisements")
            .Base<Halvern::Store::IStoreService>()
            .With(Halvern::RequiredServices<>());
        std::string settings = Resources::Read("Core/config", {".json"}).value();
        const std::string_view node = "\"servicesFacade\": {";
        // Goes in right behind the opening brace, so the trailing comma joins the new entry to
        // those that follow. The node must occur in the settings in exactly this spelling, with at
        // least one entry in it.
        settings.insert(settings.find(node) + node.size(),
            R"("servicesConfig": { "storeServiceType": "Tests.OwnAdvertisements" },)");
        TestFolders::Write(world.folders.content / "Core/config.json", settings);
        World::Current().Room<std::unique_ptr<Halvern::Firebase::IFirebaseRemoteConfig>>() =
            std::make_unique<OwnValues>();
    }
    // The name is global and would make the doubles of the next test throw. This body runs before
    // the members are destroyed, so the world also shuts down with nothing broken.
    ~ThrowingVideos() override { broken = {}; }

    // Declared before the world and so destroyed after it: the registered types outlive the game
    // that uses them.
    Engine::Types ownTypes;
    ScreenWorld world;
};

} // namespace

TEST_F(ThrowingVideos, GiveTheGameBackAndPayOnlyWhoHasWatched)
{
    world.Start();
    DisplayAppPanel::Instance()->contents.clear(); // No film of our own comes in their place.
    struct Case {
        const char* call;
        const char* answer;
        BonusType bonus = BonusType::video_button_reward;
    };
    // Only a broken RemoteConfig still counts as watched. The last case breaks no double, but asks
    // for the bonus value 99.
    for (const auto [call, answer, bonus] :
        {Case{"none", "watched"}, {"IsReady", "missed"}, {"CurrentResult", "missed"}, {"Show", "missed"},
            {"FindController", "missed"}, {"RemoteConfig", "watched"}, {"the bonus", "missed", BonusType{99}}}) {
        SCOPED_TRACE(call);
        auto& unit =
            *AdvertisementsServiceExtensions::GetRewardedController(Core::GetService<IAdvertisementsService>());
        // A fresh provider for each case keeps the state and result of the one before out of it.
        std::vector<std::unique_ptr<IAdUnitProvider<IRewardedAdResult>>> providers;
        providers.push_back(std::make_unique<OwnVideos>());
        unit.Initialize(std::move(providers), std::make_unique<Selectors::FirstReadySelector>());
        unit.Prepare();
        // The failure begins only after Prepare, so the request meets it with a video that is
        // ready.
        broken = call;
        // Answers are appended, so a callback that came twice would read "missedmissed" and fail
        // the comparison.
        std::string answers;
        EXPECT_TRUE(QuixPluginsBinding::Instance()->ShowVideo(
            bonus, [&](bool wasWatched) { answers += wasWatched ? "watched" : "missed"; }));
        EXPECT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
        broken = {};
        // Runs on with nothing broken, which gives a late second answer the time to show up.
        world.Settle();
        EXPECT_EQ(answers, answer);
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_EQ(Engine::Mixer::Current().Volume(), 1);
        EXPECT_TRUE(Engine::Pointer::IsEnabled());
        // The conversion to a string compares the text and not the pointers. Whatever throws must
        // also be reported, even where the video was paid.
        EXPECT_EQ(world.TakeProblems().empty(), call == std::string("none"));
    }
}

TEST_F(ThrowingVideos, CostTheGameNothingElseWhenTheyThrowAsItStarts)
{
    // Broken from within this event, so the start runs normally up to here and the calls of
    // FindController after it throw.
    const Subscription start = Core::InitializationSucceeded().Subscribe([] { broken = "FindController"; });
    world.Start();
    EXPECT_TRUE(RemoteValue::IsRemoteConfigLoaded());
    EXPECT_FALSE(QuixPluginsBinding::IsInReviewMode());
    world.ExpectProblem("An exception left Halvern::Advertisements::IAdvertisementsService: is broken");

    // Nobody would hear of the end of a video.
    broken = {};
    DisplayAppPanel::Instance()->contents.clear();
    std::string answers;
    QuixPluginsBinding::Instance()->ShowVideo(
        BonusType::video_button_reward, [&](bool wasWatched) { answers += wasWatched ? "watched" : "missed"; });
    EXPECT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
    // The answer is "missed" although nothing throws any more: what failed at the start is not
    // made up for later, but the caller still hears back.
    EXPECT_EQ(answers, "missed");
    EXPECT_EQ(Clock::TimeScale(), 1);
}
