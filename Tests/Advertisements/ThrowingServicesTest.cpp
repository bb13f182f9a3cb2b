/*
 * Puts services that throw in place of the working ones and checks that PatternSelector still
 * finds a provider. The fixture registers them for the length of a test and then restores the
 * former registry. The failures are expected to show in the log and not in the selection.
 */
#include "AdUnitRun.h"

#include "Advertisements/Selectors/PatternSelector.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IBusinessLogicService.h"
#include "Core/Services/ServiceMarks.h"
#include "TestSupport/BrokenFirebase.h"

namespace Halvern::Advertisements::Selectors {
namespace {

struct Analytics final : BrokenAnalytics<CoreService<Firebase::IFirebaseService>> {
    void Initialize() override { }
    void Deinitialize() override { }
};

struct RemoteValues final : BrokenRemoteValues<CoreService<Firebase::IFirebaseRemoteConfigService>> {
    std::string GetCoreDiffKey() const override { return ""; }
    void Initialize() override { }
    void Deinitialize() override { }
};

struct Rules final : CoreService<BusinessLogic::IBusinessLogicService> {
    void TrackCustomAdImpression(const IAdImpressionInfo&) override { }
    void TrackBillboardImpression(const std::string&, double) override { }
    void TrackCustomPurchase(double, const std::string&, const std::string&) override { }
    // Reached once the selector has a reason to ask whether the player pays, which the second
    // round of the test gives it.
    bool HasMadePurchase() const override { throw std::runtime_error("The rules are broken."); }
    Engine::Event<>& PurchaseMade() override { return purchaseMade; }
    void ClearPurchaseStatus() override { }
    void Initialize() override { }
    void Deinitialize() override { }
    Engine::Event<> purchaseMade;
};

struct Promotion final : CoreService<CrossPromo::ICrossPromoService> {
    bool IsAdAvailable(CrossPromo::AdUnit) override { return false; }
    std::shared_ptr<CrossPromo::IAd> GetAd(CrossPromo::AdUnit) override { return nullptr; }
    Engine::Task<std::optional<CrossPromo::SelectorData>> GetPatternSelectorDataAsync(
        CrossPromo::AdUnit, Engine::Cancellation, std::optional<std::chrono::milliseconds>) override
    {
        // An int has nothing to do with std::exception, so only a handler for any type can stop
        // it.
        throw 404; // Whatever its type.
    }
    void Initialize() override { }
    void Deinitialize() override { }
};

class ThrowingServices : public AdUnitRun {
protected:
    ThrowingServices()
    {
        Engine::Types& types = Engine::Types::Registry();
        // The empty list of required services lets each of them start without waiting for another.
        types.Add<Analytics>("Tests.Analytics").Base<ICoreService>().With(RequiredServices<>());
        types.Add<RemoteValues>("Tests.RemoteValues").Base<ICoreService>().With(RequiredServices<>());
        types.Add<Promotion>("Tests.Promotion").Base<ICoreService>().With(RequiredServices<>());
        types.Add<Rules>("Tests.Rules").Base<ICoreService>().With(RequiredServices<>());
    }
    // Runs before the destructor of the base fixture, so the throwing types are already out of the
    // registry during its cleanup.
    ~ThrowingServices() override { Engine::Types::Registry() = others; }
    // Initialized before the constructor's body runs, so the copy is made before the four types
    // are added. Filling it in the body after them would keep them for later tests.
    const Engine::Types others = Engine::Types::Registry(); // All that other tests are to find.
};

TEST_F(ThrowingServices, KeepNoProviderFromBeingSelected)
{
    ScriptedProvider mediation;
    ScriptedCrossPromo crossPromo;
    PatternSelector selector;
    selector.PrepareAdUnit(Engine::TypeOf<IRewardedAdResult>());
    // The first round fails while loading the selector data, the second while asking about
    // purchases. Both must still end with mediation, although cross promotion is first in the
    // list.
    for (const char* broken : {"The remote values are broken.", "The rules are broken."}) {
        const auto selection = selector.SelectProvider({&crossPromo, &mediation}, "shop", false, {});
        world.RunFrames(5);
        ASSERT_TRUE(selection.IsDone());
        EXPECT_EQ(selection.Result(), &mediation);
        EXPECT_TRUE(world.HasLogged(broken));
        CrossPromo::SelectorData data = CreateDefaultSelector();
        // Prepares the second round: with the pattern for payers switched on, the selector has to
        // ask the rules whether this player is one.
        data.payerPatternOn = data.persistData = true;
        selector.Parameters()->ImportSelectorData(data);
    }
    // Clears what both rounds have logged, so that the expectation below concerns the report
    // alone.
    world.TakeProblems();

    world.ExpectProblem("[PatternSelector:ReportSelectedProvider] Exception while sending event to firebase: The "
                        "analytics are broken.");
    // Called without any selector, since only the sending is of interest. The exception from the
    // analytics must end in the log and not reach the caller.
    ParametersLoader::ReportSelectedProvider({.crossPromoSelectionReason = SelectionReason::NoFill});
}

} // namespace
} // namespace Halvern::Advertisements::Selectors
