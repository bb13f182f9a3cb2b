/*
 * Checks that the advertisements service builds its units from the type registry, also for kinds
 * it doesn't know itself, and that it goes on when one of them fails. The poster types make up a
 * complete kind: result, controller and provider, joined by the result type. Each test describes
 * its types before it asks Core for the service, because that is when they are looked for.
 */
#include "AdUnitRun.h"

#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Services/Interfaces/Advertisements/AdEvents.h"

namespace Halvern::Advertisements {
namespace {

// What a module needs for a kind of its own.

class IPosterAdResult : public IAdResult { };

class PosterResult final : public AdResultBase<IPosterAdResult> {
public:
    using AdResultBase::AdResultBase;
};

class IPosterController : public IAdUnitController<IPosterAdResult> { };

class PosterController final : public AdUnitController<IPosterAdResult, IPosterController>,
                               public Events::IAdEventHandler<Events::FullscreenAdShownEvent> {
public:
    void OnAdEvent(const Events::FullscreenAdShownEvent& /*adEvent*/) override
    {
        // Counts before it may throw, so that the test can tell a handler that broke from one that
        // was never called.
        timesCovered++;
        if (isTorn)
            throw std::runtime_error("torn");
    }
    int timesCovered = 0;
    bool isTorn = false;

private:
    std::shared_ptr<IPosterAdResult> GetDefaultResult() override
    {
        return std::make_shared<PosterResult>(currentPlacement);
    }
};

class PosterProvider final : public StateEventBase<IAdUnitProvider<IPosterAdResult>> {
public:
    void Initialize() override { }
    void Deinitialize() override { }
    void Prepare(const std::string& /*placement*/) override { SetState(AdState::Ready); }
    void Show(const std::string& placement) override
    {
        result = std::make_shared<PosterResult>(placement);
        // The whole show happens within this call. Success has to be set before Finished, as the
        // result is read then.
        result->SetWasSuccess(true);
        SetState(AdState::Showing);
        SetState(AdState::Finished);
    }
    // Follows the state, so after Finished the provider needs another Prepare.
    bool IsReady() override { return State() == AdState::Ready; }
    double ExpectedRevenue() override { return 0; }
    std::shared_ptr<IPosterAdResult> CurrentResult() override { return result; }

private:
    std::shared_ptr<PosterResult> result;
};

using AdvertisementsService = AdUnitRun;

TEST_F(AdvertisementsService, ServesTheKindsOfOtherModules)
{
    Engine::Types& types = Engine::Types::Registry();
    DescribeAdUnit<IPosterAdResult>(types, "Tests.IPosterAdResult", "Poster");
    types.Add<PosterController>("Tests.PosterController").Base<IAdUnitController<IPosterAdResult>>();
    types.Add<PosterProvider>("Tests.PosterProvider").Base<IAdUnitProvider<IPosterAdResult>>();

    auto& service = *Core::GetService<IAdvertisementsService>();
    // The service hands out the interface. The cast gives null if there is no such unit or if it
    // is of another type.
    auto* posters = dynamic_cast<PosterController*>(service.GetAdUnitController<IPosterAdResult>());
    ASSERT_NE(posters, nullptr);
    // Nobody calls Prepare here: the service's units prepare by themselves once time passes.
    world.Run(1s);
    EXPECT_TRUE(posters->IsReady());
    std::string outcome;
    posters->Show([&](IPosterAdResult& result) { outcome = result.ToString(); });
    EXPECT_EQ(outcome, "Result: WasSuccess: True Type: PosterResult Provider: PosterProvider  ");

    posters->isTorn = true;
    bool hasHeard = false;
    // Once true it stays true, even if a later event says that the advertisement has gone.
    const auto hearing = service.FullscreenAdShown().Subscribe([&](bool isShown) { hasHeard |= isShown; });
    AdvertisementsServiceExtensions::GetInterstitialController(&service)->Show();
    EXPECT_EQ(posters->timesCovered, 1);
    // The handler threw, yet the service's own event still reached its listeners.
    EXPECT_TRUE(hasHeard);
    world.ExpectProblem("An exception left a controller's OnAdEvent: torn");
}

class ILostAdResult : public IAdResult { };

struct LostController final : AdUnitController<ILostAdResult, IAdUnitController<ILostAdResult>> {
    LostController() { throw std::runtime_error("torn"); }
    std::shared_ptr<ILostAdResult> GetDefaultResult() override { return nullptr; }
};

struct LostProvider final : ScriptedProvider {
    LostProvider() { throw 404; } // Whatever its type.
};

TEST_F(AdvertisementsService, GoesOnWithoutWhatCannotBeMade)
{
    Engine::Types& types = Engine::Types::Registry();
    const Engine::Types others = types; // All that other tests are to find.
    DescribeAdUnit<ILostAdResult>(types, "Tests.ILostAdResult", "Lost");
    types.Add<LostController>("Tests.LostController").Base<IAdUnitController<ILostAdResult>>();
    // Registered for rewarded advertisements, so the unit that loses this provider is one that
    // others still serve.
    types.Add<LostProvider>("Tests.LostProvider").Base<IAdUnitProvider<IRewardedAdResult>>();

    auto& service = *Core::GetService<IAdvertisementsService>();
    EXPECT_TRUE(service.IsInitialized());
    // A provider that can't be made costs the unit nothing but that provider, whereas a controller
    // that can't be made costs the whole kind.
    EXPECT_TRUE(AdvertisementsServiceExtensions::GetRewardedController(&service));
    world.ExpectProblem("Exception when initializing provider LostProvider");
    world.ExpectProblem("Without Lost advertisements: torn");
    // The variable is a reference, so this overwrites the registry itself with the copy from
    // before the additions. Left in, the torn types would break each later service that looks for
    // them.
    types = others;
}

} // namespace
} // namespace Halvern::Advertisements
