/*
 * Checks when and in which order the data service writes its containers, and what it answers. A
 * test asks for saves, moves or deletes, then lets frames pass or pauses or quits the world. It
 * compares the journal of container writes with the run's answers, where a success reads as the
 * note followed by "+" and a failure as the note followed by an error code. The stores outlive a
 * run, so a second run on them stands for the next start, and tests on memory call
 * MemoryProvider::Describe first.
 */
#include "DataRun.h"
#include "MemoryProvider.h"

#include "Core/Configuration/Config.h"
#include "Core/Serialization/Json.h"
#include "Data/Containers/DataContainer.h"
#include "Data/Containers/IDataContainerController.h"
#include "Data/DataService.h"
#include "Data/Serialization/IDataSerializer.h"
#include "Engine/Objects/World.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Data::SaveUrgency;
using Engine::World;

namespace {

// A run whose containers write into memory.
struct MemoryRun : DataRun {
    // The members go in front and must end with a comma. Properties asked for without a container
    // land in A, the default.
    explicit MemoryRun(const std::string& containers, const std::string& members = {})
        : DataRun({}, "{" + members + R"("defaultDataContainerKey":"A","dataContainers":[)" + containers + "]}")
    {
    }
};

std::string TakeJournal()
{
    return std::exchange(MemoryProvider::Journal(), {});
}

struct BrokenSerializer final : Data::IDataSerializer {
    Data::SerializationFormat SerializationFormat() const override { return {}; }
    std::string Serialize(const Engine::Type&, const void*) const override { throw std::runtime_error("No ink."); }
    void Deserialize(const Engine::Type&, void*, std::string_view) const override { }
};

const std::string Batching = R"("enableSaveBatching":true,)";
// A container with this setting is written at a pause or quit if a save or a move asked for it,
// and is left alone otherwise.
const std::string Manual = R"("savingMode":2,)";

} // namespace

TEST(Saving, RequestsOfOneWindowAreWrittenTogether)
{
    for (const std::string batcher : {"TaskSaveRequestBatcher", "RoutineSaveRequestBatcher"}) {
        MemoryProvider::Describe();
        MemoryRun run(MemoryContainer("A", Batching), R"("saveRequestBatcherTypeName":")" + batcher + R"(",)");
        for (const std::string key : {"1", "2", "3"}) {
            run.Get<int>(key);
            run.Data().SaveProperty(key, run.Note(key));
        }
        // The second request for property 1 joins the first, so it is answered right behind it and
        // before 2 and 3.
        run.Data().SaveProperty("1", run.Note("again"));
        run.world.RunFrames(1);
        EXPECT_EQ(TakeJournal() + run.TakeAnswers(), "");
        run.world.RunFrames(3);
        EXPECT_EQ(TakeJournal() + run.TakeAnswers(), "A 1+ again+ 2+ 3+ ") << batcher;

        run.Data().Save("A", run.Note("all"));
        run.Data().SaveProperty("2", run.Note("2"));
        run.world.RunFrames(4);
        EXPECT_EQ(TakeJournal() + run.TakeAnswers(), "A 2+ all+ ");

        run.Data().Save("A", run.Note("early"));
        // An immediate request writes before it returns and takes the open window with it: both
        // are answered here, and the frames that follow find nothing left to write.
        run.Data().SaveProperty("2", run.Note("now"), SaveUrgency::Immediate);
        EXPECT_EQ(TakeJournal() + run.TakeAnswers(), "A now+ early+ ");
        run.world.RunFrames(4);
        EXPECT_EQ(TakeJournal(), "");
    }
}

TEST(Saving, AnImmediateSaveOvertakesNothing)
{
    const Disk disk;
    {
        DataRun run(disk.preferences);
        const auto value = run.Get<int>("value", 1);
        // This save is asked for with value 1, the next with 2 and the immediate one with 3. Were
        // an older text written last, the file would end with 1 or 2.
        run.Data().Save("Local", run.Note("old"));
        value->SetValue(2);
        run.Data().Save("Local", run.Note("waiting"));
        EXPECT_EQ(run.TakeAnswers(), "");
        value->SetValue(3);
        run.Data().Save("Local", run.Note("new"), SaveUrgency::Immediate);
        // The three answers are there without a frame in between, in the order of the requests.
        EXPECT_EQ(run.TakeAnswers(), "old+ waiting+ new+ ");
        run.world.RunFrames(3);
        EXPECT_EQ(run.TakeAnswers(), "");
    }
    EXPECT_EQ(DataRun(disk.preferences).Get<int>("value")->Value(), 3);
}

// An exception in the serializer becomes an answer: the container save gets the serialization
// error, the property save the combined one with the reason in its details.
TEST(Saving, AFailedWorkerAnswersAndHoldsNothingUp)
{
    MemoryProvider::Describe();
    Engine::Types ownTypes;
    ownTypes.Add<BrokenSerializer>("Tests.BrokenSerializer").Base<Data::IDataSerializer>();
    MemoryRun run(MemoryContainer("A", "", "Tests.BrokenSerializer"));
    run.world.ExpectProblem("failed to serialize data");
    run.Get<int>("a");
    // The second round shows that the first failure left no save pending that would block later
    // ones.
    for (int i = 0; i < 2; i++) {
        run.Data().Save("A", run.Note());
        run.Data().SaveProperty("a", run.Note());
        run.world.RunFrames(3);
        EXPECT_EQ(run.TakeAnswers(), "serialization_error combined_operation_failed ");
        EXPECT_TRUE(run.lastDetails.ends_with("with error: No ink.\n")) << run.lastDetails;
        EXPECT_TRUE(run.world.HasLogged("failed to serialize properties for tag"));
    }
    EXPECT_EQ(TakeJournal(), "");
}

// A has an open window, B a save under way, C no request at all, and D saves by itself. Quitting
// finishes the first two and adds D, while C stays unwritten.
TEST(Saving, QuitWritesWhatWasAskedFor)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A", Manual + Batching) + "," + MemoryContainer("B", Manual) + ","
        + MemoryContainer("C", Manual) + "," + MemoryContainer("D"));
    run.world.ExpectProblem("Oops.");
    run.world.ExpectProblem("Property 'removed' not found.");
    // A callback that throws must not keep those behind it from being answered, so it stands in
    // front of a noted one for the property and for the container.
    const auto fail = [](const Data::DataOperationResult&) { throw std::runtime_error("Oops."); };
    run.Get<int>("removed");
    run.Data().SaveProperty("removed", fail);
    run.Data().SaveProperty("removed", run.Note("removed "));
    run.Data().RemoveProperty("removed");
    run.Data().Save("A", fail);
    run.Data().Save("A", run.Note("window"));
    run.Data().Save("B", run.Note("worker"));
    World::Current().Quit();
    EXPECT_EQ(TakeJournal(), "A B D ");
    EXPECT_EQ(run.TakeAnswers(), "removed property_not_found window+ worker+ ");
}

TEST(Saving, SaveAllAnswersOnceForAll)
{
    struct Case {
        SaveUrgency urgency;
        std::string full; // Containers whose store refuses.
        std::string answer;
    };
    for (const auto& [urgency, full, answer] : {Case{SaveUrgency::Normal, "", "+ "}, {SaveUrgency::Immediate, "", "+ "},
             {SaveUrgency::Normal, "BC", "combined_operation_failed "},
             {SaveUrgency::Immediate, "B", "combined_operation_failed "}}) {
        MemoryProvider::Describe();
        MemoryRun run(MemoryContainer("A", Batching) + "," + MemoryContainer("B") + "," + MemoryContainer("C") + ","
            + MemoryContainer("D"));
        run.Get<int>("moved", 1, "C");
        // C has to hold the property in its store before the stores start to refuse, or this first
        // save would fail.
        run.Data().Save("C", {}, SaveUrgency::Immediate);
        for (const char container : full)
            MemoryProvider::Stores()[std::string(1, container)].fails = true;
        run.Data().MoveProperties("C", "D");
        run.Data().SaveAll(run.Note(), urgency);
        run.world.RunFrames(5);
        EXPECT_EQ(run.TakeAnswers(), answer);
        if (full == "B")
            EXPECT_EQ(run.lastDetails,
                "Save containers failed with details:\nSaving container 'B' failed with error 'cannot_save_data'. "
                "Error "
                "details: The store is full..\n");
        // The provider notes a write before it looks at whether the store refuses, so a container
        // with a full store is found here too.
        for (const std::string container : {"A", "B", "C", "D"})
            EXPECT_NE(MemoryProvider::Journal().find(container), std::string::npos) << container;
    }
}

// A property is written where it goes before it is taken out of where it was, so at no moment do
// both stores lack it.
TEST(Saving, AMoveWritesTheDestinationFirst)
{
    MemoryProvider::Describe();
    const std::string containers = MemoryContainer("A") + "," + MemoryContainer("B");
    {
        MemoryRun run(containers);
        run.world.ExpectProblem("Unknown Data Container 'Nowhere'");
        run.Get<int>("stays", 1, "A");
        run.Get<int>("moves", 2, "A", "tag");
        run.Data().Save("A", {}, SaveUrgency::Immediate);
        TakeJournal();
        run.Data().MoveProperties("A", "Nowhere", run.Note());
        EXPECT_EQ(run.TakeAnswers() + TakeJournal(), "container_not_found ");
    }
    {
        MemoryRun run(containers);
        run.Get<int>("moves", 0, "B", "tag"); // Asked for elsewhere than it was.
        MemoryProvider::Stores()["B"].fails = true;
        run.Get<int>("stays", 0, "A")->SetValue(3);
        // B cannot take the property, so the save of A reports that error. A is written all the
        // same, with the new 3 and with the moving property still in it.
        run.Data().Save("A", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers() + TakeJournal(), "cannot_save_data A ");
    }
    {
        // What could not arrive is still where it was, and the rest is not lost either.
        MemoryProvider::Stores()["B"].fails = false;
        MemoryRun run(containers);
        EXPECT_EQ(run.Data().GetProperties("A").size(), 2u);
        EXPECT_EQ(run.Get<int>("stays")->Value(), 3);
        EXPECT_EQ(run.Get<int>("moves", 0, "B", "tag")->Value(), 2);
        // Saving the moved property completes the move: B gets it first, then A is written without
        // it. The next save of A concerns A alone.
        run.Data().SaveProperty("moves", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers() + TakeJournal(), "+ B A ");
        run.Data().Save("A", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers() + TakeJournal(), "+ A ");
    }
    // The configuration moves it back, and A is never saved by itself.
    MemoryRun run(
        MemoryContainer("A", Manual + R"("propertiesDefinitions":[{"key":"moves"}],)") + "," + MemoryContainer("B"));
    World::Current().Pause(true);
    EXPECT_EQ(TakeJournal(), "A B ");
    run.Data().MoveProperties("B", "A");
    run.Data().MoveProperties("A", "B", run.Note()); // A worker writes B, then A.
    // Quitting waits for the worker, so the answer is there without a frame.
    World::Current().Quit();
    EXPECT_EQ(run.TakeAnswers(), "+ ");
    run.Data().MoveProperties("B", "A");
    EXPECT_EQ(run.Data().GetProperties("A").size(), 2u);
    EXPECT_EQ(run.Get<int>("moves", 0, "A", "tag")->Value(), 2);
}

// If the program dies between the two writes, both stores have the property: A with the old 1 and
// B with the new 2. The next start has to pick 2.
TEST(Saving, AMoveThatIsCutShortKeepsTheNewestValue)
{
    MemoryProvider::Describe();
    const std::string containers = MemoryContainer("A") + "," + MemoryContainer("B");
    Data::DataTexts before;
    {
        MemoryRun run(containers);
        run.Get<int>("moves", 1, "A");
        run.Data().Save("A", {}, SaveUrgency::Immediate);
        before = MemoryProvider::Stores()["A"].texts;
        run.Data().MoveProperties("A", "B");
        run.Get<int>("moves", 0, "B")->SetValue(2);
        run.Data().Save("B", {}, SaveUrgency::Immediate);
    }
    MemoryProvider::Stores()["A"].texts = before; // Killed before A was written.
    // The second start reads what the first one wrote at its pause, so the choice has to last.
    for (int start = 0; start < 2; start++) {
        MemoryRun run(containers);
        EXPECT_EQ(run.Get<int>("moves", 0, "B")->Value(), 2);
        World::Current().Pause(true);
    }
}

// While A gives no answer the move cannot end, yet B must still be able to write a new property.
TEST(Saving, AMoveToASlowStoreKeepsNothingElseFromBeingWritten)
{
    MemoryProvider::Describe();
    const std::string containers = MemoryContainer("A") + "," + MemoryContainer("B");
    auto& store = MemoryProvider::Stores()["A"];
    {
        MemoryRun run(containers);
        run.Get<int>("moves", 1, "B");
        run.Data().Save("B", {}, SaveUrgency::Immediate);
        // Set after the start, so that A is initialised and just its later answers wait.
        store.isSlow = true;
        run.Data().MoveProperties("B", "A", run.Note());
        run.Get<int>("stays", 2, "B");
        World::Current().Pause(true);
        EXPECT_EQ(run.TakeAnswers(), "");
    } // Killed.
    store.isSlow = false;
    MemoryRun run(containers);
    EXPECT_EQ(run.Get<int>("moves", 0, "A")->Value(), 1);
    EXPECT_EQ(run.Get<int>("stays", 0, "B")->Value(), 2);
}

// A save started before the move knows the property as part of A. The next save asks for A alone,
// yet it has to see to it that B is written too, or the property would be in neither store.
TEST(Saving, APropertyThatMovesDuringASaveIsStoredSomewhere)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A") + "," + MemoryContainer("B"));
    run.Get<int>("moves", 1, "A");
    run.Data().Save("A"); // A worker is at it.
    run.Data().MoveProperties("A", "B");
    run.Data().Save("A", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "+ ");
    EXPECT_EQ(MemoryProvider::Stores()["B"].texts.size(), 1u);
}

TEST(Saving, WhatIsLeftOfDamagedDataMayMove)
{
    MemoryProvider::Describe();
    {
        MemoryRun run(MemoryContainer("A") + "," + MemoryContainer("B"));
        run.Get<int>("moves", 1, "A", "tag");
        run.Get<int>("lost", 1, "A");
        run.Data().Save("A", {}, SaveUrgency::Immediate);
        MemoryProvider::Stores()["A"].texts["chunk_A_0"].resize(20);
    }
    for (int start = 0; start < 2; start++) {
        MemoryRun run(
            MemoryContainer("A") + "," + MemoryContainer("B", R"("propertiesDefinitions":[{"key":"moves"}],)"));
        run.world.ExpectProblem("The data ends too early.");
        run.world.ExpectProblem("Saved invalid data dump");
        run.world.ExpectProblem("corrupted");
        const auto property = run.Get<int>("moves", 0, "B", "tag");
        // The default is 0, so the 1 of the first start was recovered from the cut text of A. That
        // start saves 2 to B, which the second must find instead of the old 1.
        EXPECT_EQ(property->Value(), 1 + start);
        property->SetValue(2);
        run.Data().Save("B", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
    }
}

TEST(Saving, AMoveBetweenContainersThatStoreEachPropertyByItselfKeepsIt)
{
    const auto container = [](const std::string& key, const std::string& usesWorker) {
        return R"({"serializeOnThread":)" + usesWorker + R"(,"key":")" + key + R"(","uniqueDataIdentifier":")" + key
            + R"(","dataContainerDefinitionHistory":[{
            "providerTypeName":"Halvern.Data.KeystashDataProvider",
            "formatterTypeName":"Halvern.Data.DictionaryContainerFormatter"}]})";
    };
    const std::string configuration =
        R"({"dataContainers":[)" + container("A", "true") + "," + container("B", "false") + "]}";
    const Disk disk;
    {
        DataRun run(disk.preferences, configuration);
        run.Get<int>("moves", 5, "A");
        run.Data().Save("A", run.Note(), SaveUrgency::Immediate);
        run.Data().Save("A", run.Note()); // A worker is at it.
        // Comes while the worker still has the property as part of A. If A's side of the work took
        // the text away after B had written it, the next start would give the default 0 instead of
        // 5.
        run.Data().MoveProperties("A", "B", run.Note());
        run.world.RunFrames(4);
        EXPECT_EQ(run.TakeAnswers(), "+ + + ");
    }
    DataRun run(disk.preferences, configuration);
    EXPECT_TRUE(run.Data().IsDataFormatCorrect("B"));
    EXPECT_EQ(run.Get<int>("moves", 0, "B")->Value(), 5);
}

TEST(Saving, AMoveThatIsCutShortLeavesNoTextThatTheOtherContainerCannotRead)
{
    const auto container = [](const std::string& key, const std::string& serializer) {
        return R"({"key":")" + key + R"(","uniqueDataIdentifier":")" + key + R"(","dataContainerDefinitionHistory":[{
            "providerTypeName":"Halvern.Data.KeystashDataProvider",
            "formatterTypeName":"Halvern.Data.DictionaryContainerFormatter",
            "dataSerializerTypeName":"Halvern.Data.Serialization.)"
            + serializer + R"("}]})";
    };
    const std::string configuration = R"({"dataContainers":[)" + container("A", "JsonDataSerializer") + ","
        + container("B", "BinaryDataSerializer") + "]}";
    const Disk disk;
    const auto atKill = disk.folder / "at-kill";
    {
        DataRun run(disk.preferences, configuration);
        run.Get<int>("moves", 5, "A");
        run.Data().Save("A", {}, SaveUrgency::Immediate);
        // Copies the preferences at the first success of B, as if the program had been killed
        // right there. Later successes must not copy again, since copy_file fails on an existing
        // target.
        const auto killed = run.Data().Events().SavingContainerSucceeded.Subscribe([&](const std::string& key) {
            if (key == "B" && !std::filesystem::exists(atKill))
                std::filesystem::copy_file(disk.preferences, atKill);
        });
        run.Data().MoveProperties("A", "B");
        run.world.RunFrames(4);
    }
    DataRun run(atKill, configuration);
    EXPECT_TRUE(run.Data().IsDataFormatCorrect("A"));
    EXPECT_EQ(run.Get<int>("moves", 0, "B")->Value(), 5);
}

// Clearing the source leaves the moved property alone, as it now belongs to B. Clearing the
// destination takes it, and the old text in A must not bring it back.
TEST(Saving, AClearBehindAMoveConcernsItsOwnContainer)
{
    for (const std::string cleared : {"A", "B"}) {
        MemoryProvider::Describe();
        const std::string containers = MemoryContainer("A") + "," + MemoryContainer("B");
        {
            MemoryRun run(containers);
            run.Get<int>("moves", 5, "A");
            run.Data().Save("A", {}, SaveUrgency::Immediate);
            run.Data().MoveProperties("A", "B");
            run.Data().Clear(cleared, run.Note());
            EXPECT_EQ(run.TakeAnswers(), "+ ");
        } // Killed.
        MemoryRun run(containers);
        EXPECT_EQ(run.Data().ContainsPropertyKey("moves"), cleared == "A");
    }
}

TEST(Saving, ChangesFromElsewhereReachTheProperties)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A"));
    run.world.ExpectProblem("The data ends too early.");
    run.world.ExpectProblem("Saved invalid data dump");
    run.world.ExpectProblem("corrupted");
    const auto first = run.Get<int>("first", 1);
    const auto second = run.Get<int>("second", 1);
    run.Data().Save("A", {}, SaveUrgency::Immediate);
    first->SetValue(2);
    second->SetValue(2);
    auto& store = MemoryProvider::Stores()["A"];
    // Names one property, so second returns to the stored 1 while first keeps its unsaved 2.
    // DataUpdated concerns the whole container and takes first back to 1 as well.
    store.provider->PropertyDataUpdated.Raise("second");
    EXPECT_EQ(first->Value(), 2);
    EXPECT_EQ(second->Value(), 1);
    store.provider->DataUpdated.Raise();
    EXPECT_EQ(first->Value(), 1);

    // Once the text cannot be read, saving A is refused, which keeps the damaged data from being
    // overwritten.
    store.texts.begin().value().resize(20);
    store.provider->DataUpdated.Raise();
    EXPECT_FALSE(run.Data().IsDataFormatCorrect("A"));
    run.Data().Save("A", run.Note());
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
}

TEST(Saving, AggressiveContainersFollowEachChange)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A", R"("savingMode":1,)") + "," + MemoryContainer("B"));
    const auto property = run.Get<int>("a");
    run.Get<int>("b", 0, "B")->SetValue(1);
    EXPECT_EQ(TakeJournal(), "A ");
    property->SetValue(1);
    // Setting the value it already has is no change, so the two calls make one write.
    property->SetValue(1);
    EXPECT_EQ(TakeJournal(), "A ");
    // The handle outlives the property, but changes made through it no longer cause a write.
    run.Data().RemoveProperty("a");
    property->SetValue(2);
    EXPECT_EQ(TakeJournal(), "");
    // The patch reaches A, the first container of the list, while the service runs. From here on A
    // is not written by itself, not even at the pause.
    Core::Config().Update(*Json::GetPropertyTreeFromJson(R"({"data":{"dataContainers":[{"savingMode":2}]}})"));
    run.Get<int>("a");
    World::Current().Pause(true);
    EXPECT_EQ(TakeJournal(), "B ");
}

// The keys of one call are deleted together or not at all. The cases build on each other: what one
// leaves is what the next starts with.
TEST(Saving, DeletedPropertiesGoWithASuccessfulSave)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A") + "," + MemoryContainer("B"));
    run.world.ExpectProblem("properties that do not exist");
    run.Get<int>("a");
    run.Get<int>("b", 0, "B");
    run.Data().GetTemporaryProperty<int>("fleeting");
    struct Case {
        std::vector<std::string> keys;
        bool isFull;
        std::string answer;
        std::string left;
    };
    for (const auto& [keys, isFull, answer, left] : {
             // A key that is unknown, or that comes twice, refuses the whole call, and the known
             // one stays.
             Case{{"a", "unknown"}, false, "property_not_found ", "a b fleeting "},
             {{"a", "a"}, false, "property_not_found ", "a b fleeting "},
             {{"a", "b"}, true, "cannot_save_data ", "a b fleeting "},
             {{"b", "fleeting"}, false, "+ ", "a "},
             {{"a"}, false, "+ ", ""},
         }) {
        MemoryProvider::Stores()["A"].fails = isFull;
        run.Data().DeleteProperties(keys, run.Note());
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), answer);
        std::string found;
        for (const std::string key : {"a", "b", "fleeting"})
            found += run.Data().ContainsPropertyKey(key) ? key + " " : "";
        EXPECT_EQ(found, left);
    }
}

// The first delete meets a refusing store, the event then repairs it, and the second delete
// succeeds. Neither may get the other's answer, and the property is gone in the end.
TEST(Saving, OfTwoDeletesOfOnePropertyEachIsAnsweredAsItIs)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A"));
    run.Get<int>("a");
    MemoryProvider::Stores()["A"].fails = true;
    const auto repaired = run.Data().Events().SavingContainerFailed.Subscribe(
        [](const std::string&) { MemoryProvider::Stores()["A"].fails = false; });
    run.Data().DeleteProperty("a", run.Note("first "));
    run.Data().DeleteProperty("a", run.Note("second "));
    run.world.RunFrames(3);
    EXPECT_EQ(run.TakeAnswers(), "second + first cannot_save_data ");
    EXPECT_FALSE(run.Data().ContainsPropertyKey("a"));
}

// As long as A cannot be written, its store still has the moved property, and the next start would
// find it again. So the delete has to fail and leave the property in place.
TEST(Saving, APropertyWhoseFormerContainerCannotBeWrittenIsNotDeleted)
{
    MemoryProvider::Describe();
    const std::string containers = MemoryContainer("A") + "," + MemoryContainer("B");
    for (const bool isFull : {true, false}) {
        MemoryRun run(containers);
        run.Get<int>("moves", 5, "A");
        run.Data().Save("A", {}, SaveUrgency::Immediate);
        MemoryProvider::Stores()["A"].fails = isFull;
        run.Data().MoveProperties("A", "B");
        run.Data().DeleteProperty("moves", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), isFull ? "cannot_save_data " : "+ ");
        EXPECT_EQ(run.Data().ContainsPropertyKey("moves"), isFull);
        run.world.RunFrames(3);
        // The store has to take writes again before the move back, which returns the property to A
        // for the second round.
        MemoryProvider::Stores()["A"].fails = false;
        if (isFull)
            run.Data().MoveProperties("B", "A");
        run.world.RunFrames(3);
    }
    MemoryRun run(containers);
    EXPECT_FALSE(run.Data().ContainsPropertyKey("moves"));
}

// A property created under the same key during the delete is a new one: it starts from its own
// default 0, not from the old 100, and the end of the delete must not take it away.
TEST(Saving, APropertyMayBeMadeAnewWhileTheOldOneIsDeleted)
{
    const Disk disk;
    {
        DataRun run(disk.preferences);
        run.Get<int>("coins", 100);
        run.Data().DeleteProperty("coins", run.Note());
        const auto coins = run.Get<int>("coins", 0);
        EXPECT_EQ(coins->Value(), 0);
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
        coins->SetValue(5);
        World::Current().Pause(true);
    }
    EXPECT_EQ(DataRun(disk.preferences).Get<int>("coins", -1)->Value(), 5);
}

// An immediate save of the same container must leave out the property that is being deleted, or
// the next start would find it again.
TEST(Saving, ASaveDuringADeleteDoesNotBringThePropertyBack)
{
    MemoryProvider::Describe();
    {
        MemoryRun run(MemoryContainer("A"));
        run.Get<int>("deleted");
        run.Get<int>("other");
        run.Data().DeleteProperty("deleted", run.Note());
        run.Data().SaveProperty("other", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ + ");
    }
    MemoryRun run(MemoryContainer("A"));
    EXPECT_FALSE(run.Data().ContainsPropertyKey("deleted"));
    EXPECT_TRUE(run.Data().ContainsPropertyKey("other"));
}

// Unlike after a delete that succeeds, the property asked for meanwhile has to be the old one,
// with its 5.
TEST(Saving, APropertyAskedForDuringADeleteThatFailsKeepsItsValue)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A"));
    run.Get<int>("a", 5);
    MemoryProvider::Stores()["A"].fails = true;
    run.Data().DeleteProperty("a", run.Note());
    const auto a = run.Get<int>("a");
    run.world.RunFrames(2);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
    EXPECT_EQ(a->Value(), 5);
}

// A saves without a batch and passes on the store's own error code. B collects requests first, so
// its caller gets the combined code and finds the reason in the details.
TEST(Saving, AFailedPropertySaveIsCombinedOnlyWhenItWasBatched)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A") + "," + MemoryContainer("B", Batching));
    // A default result counts as a success, so the event shows up as "error+" among the answers.
    const auto errors = run.Data().Events().DataSaveError.Subscribe([&](const std::string&) { run.Note("error")({}); });
    // Twenty frames are not enough to end this window, the ten after them are.
    dynamic_cast<Data::DataService&>(run.Data()).ChangeDataContainerConfiguration("B", {.saveBatchingDuration = 0.5f});
    for (const char* container : {"A", "B"}) {
        MemoryProvider::Stores()[container].fails = true;
        run.Get<int>(container, 1, container);
        run.Data().SaveProperty(container, run.Note());
    }
    run.world.RunFrames(20);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data error+ ");
    run.world.RunFrames(10);
    EXPECT_EQ(run.TakeAnswers(), "combined_operation_failed ");
    EXPECT_EQ(run.lastDetails, "Save properties failed with details:\nThe store is full.\n");
}

// Requests that wait for a silent store are answered with an error when the core is taken down,
// and the store's own answer, should it come later, must not answer them again.
TEST(Saving, AStoreMayAnswerWhenNobodyWaitsAnyMore)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A"));
    auto& store = MemoryProvider::Stores()["A"];
    run.Get<int>("a");
    store.isSlow = true;
    run.Data().Save("A", run.Note("save "));
    run.world.RunFrames(2);
    run.Data().SaveProperty("a", run.Note("next save "));
    run.Data().CanSave("A", run.Note("question "));
    run.Data().GetProfilesStates([&](bool, const auto&) { run.Note("profiles ")({}); });
    run.Data().Clear("A", run.Note("clear "));
    EXPECT_EQ(run.TakeAnswers(), "");
    for (const char* answers : {"save cannot_save_data question cannot_save_data profiles + clear cannot_save_data "
                                "next save combined_operation_failed ",
             ""}) {
        Core::Deinitialize();
        Core::Initialize(); // The next start waits for the store, too.
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), answers);
    }
    store.isSlow = false;
    // These answers belong to past starts and to the present one. The old ones must find nobody to
    // tell, while the present one lets the container finish its start.
    for (const auto& answer : std::exchange(store.lateAnswers, {}))
        answer();
    EXPECT_EQ(run.TakeAnswers(), "");
    EXPECT_TRUE(run.Data().IsContainerInitialized("A"));
}

// Until the store has answered, the container does not know what is saved. Writing it at that
// point would replace the stored value with a container that has just "b" in it.
TEST(Saving, AContainerThatStillStartsReplacesNothing)
{
    MemoryProvider::Describe();
    auto& store = MemoryProvider::Stores()["A"];
    {
        MemoryRun run(MemoryContainer("A"));
        run.Get<int>("a", 1);
        World::Current().Pause(true);
    }
    store.isSlow = true;
    MemoryRun run(MemoryContainer("A"));
    run.world.ExpectProblem("Trying to save data container 'A' before it is initialized.");
    run.Get<int>("b");
    World::Current().Pause(true);
    store.isSlow = false;
    for (const auto& answer : std::exchange(store.lateAnswers, {}))
        answer();
    EXPECT_EQ(run.Get<int>("a")->Value(), 1);
}

TEST(Saving, NewPropertiesFollowAPatchOfTheDefaultContainer)
{
    MemoryProvider::Describe();
    MemoryRun run(MemoryContainer("A") + "," + MemoryContainer("B"));
    Core::Config().Update(*Json::GetPropertyTreeFromJson(R"({"data":{"defaultDataContainerKey":"B"}})"));
    run.Get<int>("new");
    // Asking with the key of the new default and without a key has to give the same property, not
    // a second one.
    EXPECT_EQ(run.Get<int>("new", 0, run.Data().DefaultContainerKey()), run.Get<int>("new"));
    EXPECT_EQ(run.Data().GetProperties("B").size(), 1u);
}

TEST(Saving, AProviderMayChangeItsPropertiesBeforeTheContainerStarts)
{
    MemoryProvider::Describe();
    MemoryProvider::Stores()["A"].whenLoaded = [](Data::IDataContainerController& controller, Data::DataCallback done) {
        controller.GetProperty<int>("starts")->SetValue(1);
        // Passes the callback on to the save, so the start goes on when the save has been
        // answered.
        controller.SaveProperty("starts", std::move(done));
    };
    MemoryRun run(MemoryContainer("A"));
    EXPECT_TRUE(run.Data().IsContainerInitialized("A"));

    const auto other = std::make_shared<MemoryProvider>();
    other->Setup("A", "", {});
    EXPECT_EQ(Data::DataContainer::CreateAndSetupDataContainer("A", other)->GetPropertyValue<int>("starts"), 1);
}
