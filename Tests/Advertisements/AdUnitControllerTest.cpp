#include "AdUnitRun.h"

#include "Advertisements/FullscreenController.h"
#include "Advertisements/Selectors/FirstReadySelector.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace Halvern::Advertisements {
namespace {

class AdUnitController : public AdUnitRun {
protected:
    AdUnitController()
    {
        controller.Ready().Subscribe(listening, [this] { journal.push_back("Ready"); });
        controller.PrepareFailed().Subscribe(listening, [this] { journal.push_back("PrepareFailed"); });
        controller.WillShow().Subscribe(listening, [this] { journal.push_back("WillShow"); });
        controller.Showing().Subscribe(listening, [this] { journal.push_back("Showing"); });
        controller.ShowFailed().Subscribe(listening, [this] { journal.push_back("ShowFailed"); });
        controller.Clicked().Subscribe(listening, [this] { journal.push_back("Clicked"); });
        controller.Finished().Subscribe(listening, [this](IRewardedAdResult&) { journal.push_back("Finished"); });
    }

    template<class Provider = ScriptedProvider>
    Provider& AddProvider()
    {
        auto provider = std::make_unique<Provider>();
        Provider& added = *provider;
        supplied.push_back(std::move(provider));
        return added;
    }
    void Start() { controller.Initialize(std::move(supplied), std::make_unique<Selectors::FirstReadySelector>()); }
    std::vector<std::string> TakeJournal() { return std::exchange(journal, {}); }

    RewardedController controller;
    Engine::Subscriptions listening;
    std::vector<std::unique_ptr<IAdUnitProvider<IRewardedAdResult>>> supplied;
    std::vector<std::string> journal;
};

TEST_F(AdUnitController, LeadsAnAdvertisementFromRequestToResult)
{
    ScriptedProvider& provider = AddProvider();
    Start();
    std::vector<bool> readiness;
    controller.Prepare([&](bool isReady) { readiness.push_back(isReady); }, "shop");
    EXPECT_THAT(readiness, ElementsAre(true));
    EXPECT_THAT(provider.prepared, ElementsAre("shop"));
    EXPECT_TRUE(controller.IsReady());
    TakeJournal();

    std::string outcome;
    controller.Show([&](IRewardedAdResult& result) { outcome = result.ToString(); }, "shop");
    EXPECT_TRUE(controller.IsShowing());
    provider.Report(AdState::Showing);
    provider.Report(AdState::Clicked);
    EXPECT_EQ(outcome, "");
    provider.result->SetWasSuccess(true);
    provider.result->SetWasRewarded(true);
    provider.Report(AdState::Finished);
    EXPECT_EQ(
        outcome, "Result: WasSuccess: True WasRewarded: True Type: RewardedAdResult Provider: ScriptedProvider  ");
    EXPECT_THAT(TakeJournal(), ElementsAre("WillShow", "Showing", "Clicked", "Finished"));
    EXPECT_FALSE(controller.IsShowing());
}

TEST_F(AdUnitController, TurnsToTheNextProviderWhenOneDoesNotLoad)
{
    ScriptedProvider& silent = AddProvider();
    ScriptedProvider& second = AddProvider<OtherProvider>();
    silent.answersPrepare = false;
    second.canLoad = false;
    Start();
    controller.Prepare();
    EXPECT_THAT(TakeJournal(), IsEmpty());
    world.Run(11s);
    EXPECT_THAT(TakeJournal(), ElementsAre("PrepareFailed"));
    EXPECT_EQ(controller.CurrentProvider(), nullptr);

    second.canLoad = true;
    controller.Prepare();
    EXPECT_EQ(controller.CurrentProvider(), &second);
}

TEST_F(AdUnitController, IgnoresRequestsWhileItShowsAndHoldsReadinessBack)
{
    ScriptedProvider& provider = AddProvider();
    Start();
    controller.Prepare();
    int results = 0;
    const auto count = [&](IRewardedAdResult&) { results++; };
    controller.Show(count);
    provider.Report(AdState::Showing);
    controller.Show(count);
    std::vector<bool> readiness;
    controller.Prepare([&](bool isReady) { readiness.push_back(isReady); });
    EXPECT_EQ(provider.prepared.size(), 1u);

    TakeJournal();
    provider.Report(AdState::Ready);
    provider.Report(AdState::Ready);
    EXPECT_THAT(TakeJournal(), IsEmpty());
    provider.Report(AdState::Finished);
    provider.Report(AdState::Finished);
    EXPECT_EQ(results, 2);
    EXPECT_THAT(readiness, IsEmpty());
    world.RunFrames(2);
    EXPECT_THAT(TakeJournal(), ElementsAre("Finished", "Ready"));
    EXPECT_THAT(readiness, ElementsAre(true));
}

TEST_F(AdUnitController, EndsAShowThatCannotHappen)
{
    struct Outcome {
        std::string description;
        std::string events;
    };
    const auto show = [&] {
        Outcome outcome;
        controller.Show([&](IRewardedAdResult& result) {
            EXPECT_FALSE(result.WasSuccess());
            outcome.description = result.ErrorDescription();
        });
        for (const std::string& event : TakeJournal())
            outcome.events += event + " ";
        return outcome;
    };
    Start();
    Outcome none = show();
    EXPECT_EQ(none.description, "No provider available");
    EXPECT_EQ(none.events, "PrepareFailed ShowFailed Finished ");

    ScriptedProvider& provider = AddProvider();
    Start();
    Outcome broken = show();
    provider.result->SetErrorDescription("No network.");
    provider.Report(AdState::ShowFailed);
    EXPECT_THAT(TakeJournal(), ElementsAre("ShowFailed", "Finished"));
    EXPECT_EQ(provider.result->ErrorDescription(), "No network.Show Failed Provider was: ScriptedProvider");
    EXPECT_FALSE(controller.IsShowing());
}

} // namespace
} // namespace Halvern::Advertisements
