/*
 * Drives a rewarded ad unit against scripted, stubborn and throwing providers and checks what
 * callers and listeners are told, how often and in which order. The fixture first collects
 * providers, gives them away in Start and writes the controller's events into a journal. A test
 * then plays the provider's part through Report, which raises the states that the controller
 * follows. Waits and requests made from inside an answer need time or frames, so tests run the
 * world before they look at those. Several tests build a controller of their own, because it has
 * to stop or die within the test.
 */
#include "AdUnitRun.h"

#include "Advertisements/FullscreenController.h"
#include "Advertisements/Selectors/FirstReadySelector.h"

#include <array>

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

    // Start later moves the owning pointers and not the providers themselves, so the reference
    // handed out here still leads to the same object, now owned by the controller. It is how a
    // test scripts and reports after the start.
    template<class Provider = ScriptedProvider>
    Provider& AddProvider()
    {
        auto provider = std::make_unique<Provider>();
        Provider& added = *provider;
        supplied.push_back(std::move(provider));
        return added;
    }
    // Comes after AddProvider, as it gives away what has been collected. The selector is a
    // template parameter so that a test can bring its own way of choosing.
    template<class Selector = Selectors::FirstReadySelector>
    void Start()
    {
        controller.Initialize(std::move(supplied), std::make_unique<Selector>());
    }
    // Leaves the journal empty, so that each check sees what has happened since the last one and
    // nothing earlier.
    std::vector<std::string> TakeJournal() { return std::exchange(journal, {}); }

    RewardedController controller;
    // Declared after the controller, hence destroyed before it.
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
    // Drops the Ready of the preparation, so that the check at the end begins with the show.
    TakeJournal();

    std::string outcome;
    controller.Show([&](IRewardedAdResult& result) { outcome = result.ToString(); }, "shop");
    EXPECT_TRUE(controller.IsShowing());
    provider.Report(AdState::Showing);
    provider.Report(AdState::Clicked);
    // Neither Showing nor Clicked may answer the caller; the result comes with Finished.
    EXPECT_EQ(outcome, "");
    // Both are set before Finished is reported, because the callback reads the result during that
    // report.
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
    // The first provider stays in Preparing and the second fails at once. The unit can't call the
    // preparation failed while one of them may still answer, so the journal is empty until the
    // wait for the silent one is over, which 11 seconds cover.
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
    // No time has passed since Prepare. The second provider answers within the call, and the
    // silent one must not hold it up again.
    EXPECT_EQ(controller.CurrentProvider(), &second);
}

TEST_F(AdUnitController, TellsOfAPreparationOnceAllHaveBeenTried)
{
    // Leaves it to the unit to see who is ready.
    class Next final : public ISelector {
        Engine::Task<IAdUnitProviderBase*> SelectProvider(
            AdProviders providers, std::string, bool, Engine::Cancellation) override
        {
            co_return providers.front();
        }
        void OnFinished(const IAdResult&) override { }
    };
    AddProvider().canLoad = false;
    ScriptedProvider& second = AddProvider<OtherProvider>();
    Start<Next>();
    std::vector<bool> readiness;
    controller.Prepare([&](bool isReady) { readiness.push_back(isReady); });
    // The first provider can't load, so true has to come from the second. A single entry also
    // shows that the failure in between was not passed on to the caller.
    EXPECT_THAT(readiness, ElementsAre(true));
    second.isReady = false;
    second.Report(AdState::PrepareFailed); // It may run out while it waits.
    // Readiness that is lost later is told to listeners too, although no Prepare is running at
    // that time.
    EXPECT_EQ(TakeJournal().back(), "PrepareFailed");
}

TEST_F(AdUnitController, GivesWhoAsksAgainTheResultOfHisOwnShow)
{
    ScriptedProvider& provider = AddProvider();
    Start();
    std::vector<std::string> outcomes;
    const auto show = [&](const char* placement) {
        controller.Show([&](IRewardedAdResult& result) { outcomes.push_back(result.Placement()); }, placement);
    };
    // The listener ends its own subscription before it asks again, or the Finished of the second
    // show would start yet another one. The variable is captured by reference, since it gets its
    // value from this very call.
    Engine::Subscription asking = controller.Finished().Subscribe([&](IRewardedAdResult&) {
        asking.End();
        show("second");
    });
    show("first");
    provider.Report(AdState::Showing);
    provider.Report(AdState::Finished);
    // A show that is asked for inside an event begins after it, so a frame has to pass.
    world.RunFrames(1);
    EXPECT_TRUE(controller.IsShowing());
    // The second callback was registered while the first result was being told. It must not be
    // given that result, so "second" is still missing here.
    EXPECT_THAT(outcomes, ElementsAre("first"));
    asking = controller.ShowFailed().Subscribe([&] {
        asking.End();
        show("third");
    });
    // The same from inside a failure: the second show gets its own failed result, and the third is
    // running one frame later.
    provider.Report(AdState::ShowFailed);
    world.RunFrames(1);
    EXPECT_TRUE(controller.IsShowing());
    provider.Report(AdState::Finished);
    EXPECT_THAT(outcomes, ElementsAre("first", "second", "third"));
}

TEST_F(AdUnitController, AnswersListenersThatNeverStopAsking)
{
    Start(); // Without a provider, so that every answer comes at once.
    int asked = 0;
    int answered = 0;
    bool hasEnded = false;
    // A std::function, because the lambda calls itself through the name that it captures.
    const std::function<void()> ask = [&] {
        if (hasEnded)
            return;
        // Each round makes two requests, a Show and a Prepare, and the answer to the Show starts
        // the next round. The count rises before the requests, so it can't lag behind their
        // answers.
        asked += 2;
        controller.Show([&](IRewardedAdResult&) {
            answered++;
            ask();
        });
        controller.Prepare([&](bool) { answered++; });
    };
    ask();
    world.RunFrames(10);
    // At least five rounds in ten frames, with no more than three requests still open.
    EXPECT_GE(asked, 10);
    EXPECT_GE(answered, asked - 3) << "Nobody waits for those who ask again.";
    controller.Deinitialize();
    world.RunFrames(10);
    EXPECT_GE(asked, 20);
    // Stopping doesn't end the asking, but what remains open is exactly the last round, its Show
    // and its Prepare.
    EXPECT_EQ(answered, asked - 2);
    hasEnded = true; // Or the next test would be asked.
    world.RunFrames(1);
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
    // The one preparation is that from before the show. The Prepare made during the show is kept
    // back from the provider.
    EXPECT_EQ(provider.prepared.size(), 1u);

    TakeJournal();
    provider.Report(AdState::Ready);
    provider.Report(AdState::Ready);
    EXPECT_THAT(TakeJournal(), IsEmpty());
    provider.Report(AdState::Finished);
    provider.Report(AdState::Finished);
    // Two shows were asked for and two results came, though Finished was reported twice: the
    // second report must not count anyone again.
    EXPECT_EQ(results, 2);
    EXPECT_THAT(readiness, IsEmpty());
    world.RunFrames(2);
    // The Ready reported twice during the show is told once, and after Finished. The callback of
    // the Prepare that came meanwhile is answered with it.
    EXPECT_THAT(TakeJournal(), ElementsAre("Finished", "Ready"));
    EXPECT_THAT(readiness, ElementsAre(true));
}

TEST_F(AdUnitController, RetriesAfterGrowingTimes)
{
    ScriptedProvider& provider = AddProvider();
    provider.canLoad = false;
    controller.Initialize(); // Prepares by itself from now on.
    Start();
    std::vector<std::size_t> attempts;
    // The first step of 1.1 seconds holds the attempt at the start and the one a second later,
    // which makes 2. From there each wait doubles, 2, 4, 8 and so on up to 128, where it stays, so
    // each step adds one attempt. The extra tenth keeps the checks just behind the attempts.
    for (const double seconds : {1.1, 2.0, 4.0, 8.0, 16.0, 32.0, 64.0, 128.0, 128.0, 128.0}) {
        world.Run(std::chrono::duration<double>(seconds));
        attempts.push_back(provider.prepared.size());
    }
    EXPECT_THAT(attempts, ElementsAre(2, 3, 4, 5, 6, 7, 8, 9, 10, 11));
    provider.canLoad = true;
    // One second more than the longest wait, so that another attempt surely falls into it.
    world.Run(129s);
    EXPECT_TRUE(controller.IsReady());
}

TEST_F(AdUnitController, ShowsAsSoonAsWhatLoadsIsReady)
{
    ScriptedProvider& provider = AddProvider();
    provider.answersPrepare = false;
    Start();
    controller.Prepare("early");
    // The provider is still preparing for "early", so this show has to wait instead of failing.
    controller.Show("now");
    world.Run(2s);
    EXPECT_THAT(TakeJournal(), IsEmpty());
    provider.Report(AdState::Ready);
    EXPECT_THAT(TakeJournal(), ElementsAre("Ready", "WillShow"));
    // The placement is that of the show and not the one it was prepared with.
    EXPECT_EQ(provider.result->Placement(), "now");
}

TEST_F(AdUnitController, PreparesSoonAfterAShowHoweverLongNothingWasFound)
{
    ScriptedProvider& provider = AddProvider();
    provider.canLoad = false;
    controller.Initialize();
    Start();
    world.Run(130s); // The next attempt would come after more than two minutes.
    provider.canLoad = true;
    controller.Show();
    provider.Report(AdState::Showing);
    provider.Report(AdState::Finished);
    EXPECT_FALSE(controller.IsReady());
    // Two seconds suffice only if the show has set the wait back. By then it had grown to 128
    // seconds, with the last attempt near second 127 and the next near 255.
    world.Run(2s);
    EXPECT_TRUE(controller.IsReady());
}

TEST_F(AdUnitController, ShowsWhatIsReadyWhileItLooksForABetterOne)
{
    ScriptedProvider& silent = AddProvider();
    ScriptedProvider& second = AddProvider<ScriptedCrossPromo>();
    silent.answersPrepare = false;
    Start<Selectors::CrossPromoLastSelector>();
    controller.Prepare();
    // Longer than the unit waits for the silent provider. After that it makes do with the cross
    // promotion, which this selector puts last.
    world.Run(11s);
    ASSERT_EQ(controller.CurrentProvider(), &second);
    TakeJournal();

    controller.Prepare("now");
    // The search for a better one has begun again and gets no answer, yet what is at hand still
    // counts as ready.
    EXPECT_TRUE(controller.IsReady());
    controller.Show("now");
    EXPECT_EQ(second.result->Placement(), "now");
    second.Report(AdState::Showing);
    // The better one arrives during the show. It must not interrupt it or add a Ready to the
    // journal, but the next Prepare finds it, as Showing has used up the other.
    silent.Report(AdState::Ready);
    world.Run(11s);
    second.Report(AdState::Finished);
    EXPECT_THAT(TakeJournal(), ElementsAre("WillShow", "Showing", "Finished"));
    controller.Prepare();
    EXPECT_EQ(controller.CurrentProvider(), &silent);
}

TEST_F(AdUnitController, MayStopAtAnyMoment)
{
    ScriptedProvider& provider = AddProvider();
    provider.answersPrepare = false;
    Start();
    std::vector<bool> readiness;
    controller.Prepare([&](bool isReady) { readiness.push_back(isReady); });
    controller.Deinitialize();
    // Whoever still waits for a preparation is answered with false when the unit stops, and not
    // left without an answer.
    EXPECT_THAT(readiness, ElementsAre(false));
    controller.Deinitialize();
    // The second call must not reach the provider again.
    EXPECT_EQ(provider.deinitialized, 1);
    world.Run(20s);

    // Ended while it prepares, and while it shows.
    for (const bool shows : {false, true}) {
        auto brief = std::make_unique<RewardedController>();
        std::vector<std::unique_ptr<IAdUnitProvider<IRewardedAdResult>>> providers;
        auto& inside = static_cast<ScriptedProvider&>(*providers.emplace_back(new ScriptedProvider));
        // Without an answer the unit is still preparing when it is destroyed; with one it is
        // already showing.
        inside.answersPrepare = shows;
        brief->Initialize(std::move(providers), std::make_unique<Selectors::FirstReadySelector>());
        brief->Show();
        EXPECT_EQ(brief->IsShowing(), shows);
        brief.reset();
        // Time runs on after the unit has gone, so that a wait which still led back to it would
        // come to light here.
        world.Run(20s);
    }
}

TEST_F(AdUnitController, EndsTheShowThatItStopsIn)
{
    for (const bool hasBegun : {false, true}) {
        SCOPED_TRACE(hasBegun);
        RewardedController stopped;
        std::vector<std::unique_ptr<IAdUnitProvider<IRewardedAdResult>>> providers;
        auto& provider = static_cast<ScriptedProvider&>(*providers.emplace_back(new ScriptedProvider));
        // Decides how far the show gets. Without an answer the provider's Show is never called and
        // its result stays null, which is checked further down.
        provider.answersPrepare = hasBegun;
        stopped.Initialize(std::move(providers), std::make_unique<Selectors::FirstReadySelector>());
        std::vector<bool> successes;
        stopped.Show([&](IRewardedAdResult& result) {
            successes.push_back(result.WasSuccess());
            // Asks again while the unit is stopping. This request has to be answered as well, but
            // a frame later and not inside the first answer.
            stopped.Show([&](IRewardedAdResult& again) { successes.push_back(again.WasSuccess()); });
        });
        stopped.Deinitialize();
        EXPECT_THAT(successes, ElementsAre(false));
        world.RunFrames(1);
        EXPECT_THAT(successes, ElementsAre(false, false));
        EXPECT_EQ(provider.result != nullptr, hasBegun);
        // Late reports of the stopped provider. They must neither add a third answer nor start a
        // show.
        provider.Report(AdState::Ready);
        provider.Report(AdState::Finished);
        world.Run(20s);
        EXPECT_EQ(successes.size(), 2u);
        EXPECT_FALSE(stopped.IsShowing());
    }
}

TEST_F(AdUnitController, NeverPaysForAShowThatBroke)
{
    class BrokenProvider final : public ScriptedProvider {
        void Show(const std::string& placement) override
        {
            // The second show throws and leaves the first result in place, which is marked as
            // rewarded. If the unit took what CurrentResult then returns, it would pay twice.
            if (result)
                throw std::runtime_error("no plug-in");
            ScriptedProvider::Show(placement);
        }
    };
    ScriptedProvider& provider = AddProvider<BrokenProvider>();
    Start();
    std::vector<std::string> outcomes;
    const auto note = [&](IRewardedAdResult& result) {
        outcomes.push_back(result.WasRewarded() ? "paid" : result.ErrorDescription());
    };
    controller.Show(note);
    provider.result->SetWasRewarded(true);
    provider.Report(AdState::Finished);
    world.ExpectProblem("Exception while showing no plug-in");
    controller.Show(note);
    EXPECT_THAT(outcomes, ElementsAre("paid", "Exception while showing: no plug-in Provider was: BrokenProvider"));
}

// Throws in the call that is named there, whatever it is.
struct Fragile {
    // A reference to the test's own string, so that the test can choose another call to break
    // while the provider and selector are at work. The string has to outlive them both.
    const std::string& broken;
    void Enter(const std::string& call) const
    {
        if (call == broken)
            throw std::runtime_error(call + " is broken");
    }
};

class FragileProvider final : public IAdUnitProvider<IRewardedAdResult>, Fragile {
public:
    explicit FragileProvider(const std::string& broken)
        : Fragile{broken}
    {
    }
    void Initialize() override { }
    void Deinitialize() override { Enter("Deinitialize"); }
    void Prepare(const std::string& /*placement*/) override
    {
        Enter("Prepare");
        Report(AdState::Ready);
    }
    void Show(const std::string& placement) override
    {
        Enter("Show");
        result = std::make_shared<RewardedAdResult>(placement);
        Report(AdState::WillShow);
        Report(AdState::Showing);
    }
    // Ends the show for the test. Without a result Show never got that far, and there is nothing
    // to end.
    void End()
    {
        if (!result)
            return;
        // The provider's own result is always rewarded, so "unpaid" in the table means that the
        // unit answered with a different one.
        result->SetWasRewarded(true);
        Report(AdState::Finished);
    }
    bool IsReady() override
    {
        Enter("IsReady");
        return state == AdState::Ready;
    }
    double ExpectedRevenue() override { return 0; }
    std::shared_ptr<IRewardedAdResult> CurrentResult() override
    {
        Enter("CurrentResult");
        return result;
    }
    AdState State() const override
    {
        Enter("State");
        return state;
    }
    Engine::Event<AdState>& StateChanged() override
    {
        Enter("StateChanged");
        return stateChanged;
    }

private:
    void Report(AdState newState)
    {
        state = newState;
        stateChanged.Raise(newState);
    }

    AdState state = AdState::PreInitialization;
    Engine::Event<AdState> stateChanged;
    std::shared_ptr<IRewardedAdResult> result;
};

class FragileSelector final : public ISelector, Fragile {
public:
    explicit FragileSelector(const std::string& broken)
        : Fragile{broken}
    {
    }
    Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string, bool, Engine::Cancellation) override
    {
        // In a coroutine the exception goes to the promise of the task and not straight to the
        // caller, so this tries another way than the plain calls.
        Enter("SelectProvider");
        co_return providers.front();
    }
    void OnFinished(const IAdResult&) override { Enter("OnFinished"); }
};

TEST_F(AdUnitController, AnswersOnceWhateverAProviderOrSelectorThrows)
{
    // It breaks before the preparation, once that is over, or during the show. Is that paid?
    struct Case {
        const char* call;
        // One entry for each moment. Prepare, for example, costs the reward if it breaks from the
        // start, but no longer once the preparation is over. CurrentResult costs it each time, as
        // the rewarded result can't be fetched without it.
        std::array<bool, 3> isPaid;
    };
    for (const auto& [call, isPaid] :
        {Case{"Prepare", {false, true, true}}, {"IsReady", {false, false, true}}, {"State", {true, true, true}},
            {"StateChanged", {false, false, true}}, {"CurrentResult", {false, false, false}},
            {"Show", {false, false, true}}, {"Deinitialize", {true, true, true}},
            {"SelectProvider", {false, true, true}}, {"OnFinished", {true, true, true}}}) {
        for (std::size_t moment = 0; moment < isPaid.size(); moment++) {
            SCOPED_TRACE(call + std::to_string(moment));
            // Declared before the unit and so destroyed after it, since provider and selector
            // refer to this string. It changes twice below, which moves the break from one moment
            // to the next.
            std::string broken = moment == 0 ? call : "";
            std::string answers;
            RewardedController unit;
            const auto finished = unit.Finished().Subscribe([&](IRewardedAdResult&) { answers += "finished "; });
            std::vector<std::unique_ptr<IAdUnitProvider<IRewardedAdResult>>> providers;
            auto& provider = static_cast<FragileProvider&>(*providers.emplace_back(new FragileProvider(broken)));
            unit.Initialize(std::move(providers), std::make_unique<FragileSelector>(broken));
            unit.Prepare([&](bool) { answers += "prepared "; });
            broken = moment <= 1 ? call : "";
            unit.Show([&](IRewardedAdResult& result) { answers += result.WasRewarded() ? "paid " : "unpaid "; });
            broken = call;
            provider.End();
            // Whatever breaks, there is one answer to Prepare, one Finished and one result, and
            // listeners hear of the end before the caller does.
            EXPECT_EQ(answers, std::string("prepared finished ") + (isPaid[moment] ? "paid " : "unpaid "));
            EXPECT_FALSE(unit.IsShowing());
            unit.Deinitialize();
            world.TakeProblems();
        }
    }
}

TEST_F(AdUnitController, EndsAShowOnceWhoseProviderThrowsAfterwards)
{
    class HastyProvider final : public ScriptedProvider {
        void Show(const std::string& placement) override
        {
            ScriptedProvider::Show(placement);
            Report(AdState::Showing);
            Report(AdState::Finished);
            throw 404; // Whatever its type.
        }
    };
    AddProvider<HastyProvider>();
    Start();
    controller.Show();
    // The show was already over when the exception came, so that is logged but must not finish the
    // show a second time.
    EXPECT_EQ(std::ranges::count(journal, "Finished"), 1);
    world.ExpectProblem("Exception while showing");
}

TEST_F(AdUnitController, ForgetsAShowThatItsProviderHasBroken)
{
    // What it had begun goes on to tell of itself, though the unit looks for another advertisement.
    class LateProvider final : public ScriptedProvider {
        void Prepare(const std::string& /*placement*/) override { }
        void Show(const std::string& /*placement*/) override
        {
            Report(AdState::Showing);
            throw std::runtime_error("too late");
        }
    };
    const std::string nothing;
    ScriptedProvider& provider = AddProvider<LateProvider>();
    // Set by hand, because this Prepare reports nothing. Reporting Showing clears it, so the
    // second round meets a provider that is no longer ready.
    provider.isReady = true;
    controller.Initialize(std::move(supplied), std::make_unique<FragileSelector>(nothing));
    controller.Prepare();
    std::string answers;
    const auto show = [&] { controller.Show([&](IRewardedAdResult&) { answers += "failed "; }); };
    show();
    EXPECT_EQ(answers, "failed ");
    controller.Prepare();
    show();
    provider.Report(AdState::Showing);
    // After the late report there is still one answer for each of the two requests.
    EXPECT_EQ(answers, "failed failed ");
    world.ExpectProblem("Exception while showing too late");
}

TEST_F(AdUnitController, TakesNoFromASelectorThatInsists)
{
    class Stubborn final : public ISelector {
        Engine::Task<IAdUnitProviderBase*> SelectProvider(
            AdProviders providers, std::string, bool, Engine::Cancellation) override
        {
            // Names the provider of its first choice again and again, even after that has failed.
            favourite = favourite ? favourite : providers.front();
            co_return favourite;
        }
        void OnFinished(const IAdResult&) override { }
        IAdUnitProviderBase* favourite = nullptr;
    };
    AddProvider().canLoad = false;
    AddProvider<OtherProvider>();
    Start<Stubborn>();
    std::vector<bool> readiness;
    controller.Prepare([&](bool isReady) { readiness.push_back(isReady); });
    // The unit gives up with a single false instead of asking forever, although the other provider
    // could load.
    EXPECT_THAT(readiness, ElementsAre(false));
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
    // Even a show that never began ends with Finished, so listeners can count on it after
    // ShowFailed.
    EXPECT_EQ(none.events, "PrepareFailed ShowFailed Finished ");

    ScriptedProvider& provider = AddProvider();
    Start();
    Outcome broken = show();
    provider.result->SetErrorDescription("No network.");
    provider.Report(AdState::ShowFailed);
    provider.Report(AdState::ShowFailed);
    EXPECT_THAT(TakeJournal(), ElementsAre("ShowFailed", "Finished"));
    // The unit appends its own words to what the provider had written and puts no space between
    // them. The second ShowFailed must not append them again.
    EXPECT_EQ(provider.result->ErrorDescription(), "No network.Show Failed Provider was: ScriptedProvider");
    EXPECT_FALSE(controller.IsShowing());
}

} // namespace
} // namespace Halvern::Advertisements
