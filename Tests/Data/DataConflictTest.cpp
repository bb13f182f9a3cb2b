/*
 * Plays out conflicts between the current data of a container and an alternative version, with the
 * tests raising the provider's events by hand. A provider announces a check, reports two versions
 * with three choices, and ends the check; the data service signals the conflict when no announced
 * check is left open. A choice made on the signalled object runs a callback that notes itself and
 * raises the provider's finishing event. When the reported containers are settled, the service
 * publishes one result for them together.
 */
#include "DataRun.h"
#include "MemoryProvider.h"

#include "Core/Services/Interfaces/IDataConflict.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Data::IDataConflict;

namespace {

// Two containers, each with 1 as its current value and 2 as the alternative one.
struct ConflictRun : DataRun {
    ConflictRun()
        : DataRun({},
              R"({"defaultDataContainerKey":"A","dataContainers":[)" + MemoryContainer("A", Initializes) + ","
                  + MemoryContainer("B", Initializes) + "]}")
    {
        for (const std::string key : {"A", "B"}) {
            // Saves 2 first and 1 last, so that 1 stays current. The texts are copied after each
            // save, so A1 holds 1 and A2 holds 2. The save has to be immediate, because the next
            // line already reads its texts.
            for (const int value : {2, 1}) {
                Get<int>("value" + key, 0, key)->SetValue(value);
                Data().Save(key, {}, Data::SaveUrgency::Immediate);
                MemoryProvider::Stores()[key + std::to_string(value)].texts = MemoryProvider::Stores()[key].texts;
            }
        }
        Data().Events().DataConflict.Subscribe(
            subscriptions, [this](const std::shared_ptr<IDataConflict>& conflict) { signalled = conflict; });
        Data().Events().DataConflictResolutionFinished.Subscribe(
            subscriptions, [this](const Data::DataConflictResolutionStatus& status) { results.push_back(status); });
    }

    static Data::IDataProvider& Provider(const std::string& key) { return *MemoryProvider::Stores()[key].provider; }

    // Raises a conflict with versions 1 and 2 of the container and with its choices in the order
    // current, alternative, failed.
    void Report(const std::string& key)
    {
        const auto version = [&](int value) {
            auto provider = std::make_shared<MemoryProvider>();
            provider->Setup(key, "", {});
            provider->version = std::to_string(value);
            return provider;
        };
        const auto choose = [this, key](const std::string& choice, const std::string& error) {
            return [this, choice, key, error, provider = &Provider(key)] {
                // Compared when the choice is made, so torn can still be set after the report. The
                // throw comes first: a torn provider notes no choice and raises no finishing
                // event.
                if (key == torn)
                    throw std::runtime_error("It is torn.");
                choices += key + choice;
                // Only the alternative asks for a restart, and only the failed choice carries an
                // error.
                provider->DataConflictResolutionFinished.Raise(choice == "alternative ", error);
            };
        };
        Provider(key).DataUpdateConflict.Raise({{"", {version(1), version(2)}}},
            {choose("current ", ""), choose("alternative ", ""), choose("failed ", "gone")});
    }

    // Static because the base class is constructed with it, before this object's own members
    // exist.
    static inline const std::string Initializes = R"("initializeConflictingContainers":true,)";
    std::shared_ptr<IDataConflict> signalled;
    std::vector<Data::DataConflictResolutionStatus> results;
    std::string choices;
    std::string torn; // The container whose provider throws at each choice.
    // Declared last and so destroyed first, before the members that the handlers write to.
    Engine::Subscriptions subscriptions;
};

} // namespace

TEST(DataConflict, IsSignalledOnceAndResolvedEachWay)
{
    MemoryProvider::Describe();
    ConflictRun run;
    run.world.ExpectProblem("'Nobody' not found");
    for (const bool usesAlternative : {false, true}) {
        run.Provider("A").WillCheckDataConflict.Raise();
        run.Provider("B").WillCheckDataConflict.Raise();
        run.Report("A");
        // B's check is still open, so the end of A's alone must not signal.
        run.Provider("A").DataConflictChecked.Raise();
        EXPECT_FALSE(run.signalled);
        run.Report("B");
        run.Provider("B").DataConflictChecked.Raise();
        ASSERT_TRUE(run.signalled);
        EXPECT_TRUE(run.Data().IsResolvingConflict());

        const auto& conflicts = run.signalled->DataContainersConflicts();
        const auto& conflict = *conflicts.at("B");
        EXPECT_EQ(conflicts.size(), 2u);
        EXPECT_EQ(conflict.GetCurrentReadOnlyDataContainer()->GetPropertyValue<int>("valueB"), 1);
        EXPECT_EQ(conflict.GetAlternativeReadOnlyDataContainer("DefaultProfile")->GetPropertyValue<int>("valueB"), 2);
        EXPECT_EQ(conflict.GetAlternativeReadOnlyDataContainer("Nobody"), nullptr);

        // Settles A alone, which gives no result while B is undecided. The choice for the whole
        // conflict then reaches only B, so A keeps its current data even when the alternative is
        // taken.
        conflicts.at("A")->UseCurrentData();
        EXPECT_TRUE(run.results.empty());
        usesAlternative ? run.signalled->UseAlternativeData() : run.signalled->UseCurrentData();
        // Comes after both are settled and must add neither a choice nor a result.
        run.signalled->ConflictResolutionFailed();
        EXPECT_EQ(std::exchange(run.choices, {}), usesAlternative ? "Acurrent Balternative " : "Acurrent Bcurrent ");
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_TRUE(run.results[0].IsSuccessful());
        EXPECT_EQ(run.results[0].isCoreRestartRequired, usesAlternative);
        EXPECT_FALSE(run.Data().IsResolvingConflict());
        // The next round must start without the results and the signal of this one.
        run.results.clear();
        run.signalled = nullptr;
    }
}

TEST(DataConflict, FailsWhenTheDataCannotBeInspected)
{
    MemoryProvider::Describe();
    ConflictRun run;
    run.world.ExpectProblem("Failed to initialize container");
    // The alternative of A cannot be loaded now, so the service makes the failed choice itself
    // instead of signalling a conflict nobody could inspect.
    MemoryProvider::Stores()["A2"].fails = true;
    run.Provider("A").WillCheckDataConflict.Raise();
    run.Report("A");
    run.Provider("A").DataConflictChecked.Raise();
    EXPECT_FALSE(run.signalled);
    EXPECT_FALSE(run.Data().IsResolvingConflict());
    EXPECT_EQ(run.choices, "Afailed ");
    ASSERT_EQ(run.results.size(), 1u);
    EXPECT_FALSE(run.results[0].IsDataContainerConflictResolutionSuccessful("A"));
}

TEST(DataConflict, AProviderThatThrowsKeepsNoOtherFromItsChoice)
{
    MemoryProvider::Describe();
    ConflictRun run;
    run.torn = "A";
    run.world.ExpectProblem("It is torn.");
    run.Provider("A").WillCheckDataConflict.Raise();
    run.Report("A");
    run.Report("B");
    run.Provider("A").DataConflictChecked.Raise();
    // A's choice throws before it is noted, and B's must still run.
    run.signalled->UseCurrentData();
    EXPECT_EQ(run.choices, "Bcurrent ");
}

TEST(DataConflict, AContainerToInspectAnswersOnce)
{
    MemoryProvider::Describe();
    ConflictRun run;
    run.world.ExpectProblem("It is torn.");
    run.Provider("A").WillCheckDataConflict.Raise();
    run.Report("A");
    run.Provider("A").DataConflictChecked.Raise();
    MemoryProvider::Stores()["A1"].torn = "after the answer";
    // The throw is expected as a problem, but the caller must get a single answer, with no second
    // one for the failure.
    run.signalled->GetCurrentReadOnlyDataContainer("A", "")->Initialize(run.Note());
    EXPECT_EQ(run.TakeAnswers(), "+ ");
}

TEST(DataConflict, OldSubscribersChooseForEachContainer)
{
    MemoryProvider::Describe();
    ConflictRun run;
    run.Data().Events().DataConflictLegacy.Subscribe(run.subscriptions,
        [](const std::string& key, auto* current, auto* alternative, const auto& useCurrent,
            const auto& useAlternative) {
            EXPECT_EQ(current->template GetPropertyValue<int>("value" + key), 1);
            EXPECT_EQ(alternative->template GetPropertyValue<int>("value" + key), 2);
            // Each call settles one container on the spot, so both choices are noted by the time
            // the check has ended, and one result covers the two.
            key == "A" ? useCurrent() : useAlternative();
        });
    run.Provider("A").WillCheckDataConflict.Raise();
    run.Report("A");
    run.Report("B");
    run.Provider("A").DataConflictChecked.Raise();
    EXPECT_EQ(run.choices, "Acurrent Balternative ");
    EXPECT_EQ(run.results.size(), 1u);
}
