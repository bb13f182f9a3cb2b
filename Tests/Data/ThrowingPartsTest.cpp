/*
 * Checks what the data service does when one part of container A throws: its store, formatter,
 * serializer or the shared batcher. The torn parts report to Tear under the name of the call they
 * are in, and the torn text of the memory store A selects the call that fails. TornRun configures
 * A from these parts and B from whole ones, so a test can see that B keeps working. Describe must
 * come before a TornRun, because the configuration knows the parts by type name. The stores
 * outlive a run, so one run can write, the next can fail and a later one can read what is left.
 */
#include "DataRun.h"
#include "MemoryProvider.h"

#include "Data/Containers/DataContainerFormatters.h"
#include "Data/Saving/SaveRequestBatcher.h"
#include "Data/Serialization/DataSerializers.h"
#include "Engine/Objects/World.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Data::SaveUrgency;
using Engine::World;

namespace {

// The parts have no store of their own to ask, so they share the entry of store A. One text there
// decides for all of them, the batcher included.
void Tear(const char* call)
{
    MemoryProvider::Tear("A", call);
}

struct TornProvider final : MemoryProvider {
    // The leading colons are needed: the inherited two-parameter Tear would hide the function
    // above.
    TornProvider() { ::Tear("new provider"); }
};

// Asks Tear first and then hands the work to a whole formatter, so what an untorn run writes can
// be read by a later run.
struct TornFormatter final : Data::IDataContainerFormatter {
    TornFormatter() { Tear("new formatter"); }
    std::string ContainerName() const override
    {
        Tear("ContainerName");
        return "Torn";
    }
    bool WritesEverything() const override
    {
        Tear("WritesEverything");
        return true;
    }
    Data::DataTexts Write(const Data::PropertyGroups& groups, const Data::IDataSerializer& serializer,
        const std::string& dataIdentifier) const override
    {
        // Compared here and not through Tear, which would throw with its own text. The service
        // must answer serialization_error for this just as for a torn Serialize.
        if (MemoryProvider::Stores()["A"].torn == "Write")
            throw std::runtime_error(""); // It is a failure without a text, too.
        return whole.Write(groups, serializer, dataIdentifier);
    }
    Data::LoadedData Read(const Data::DataTexts& texts, const Data::IDataSerializer& serializer,
        const std::string& dataIdentifier) const override
    {
        Tear("Read");
        return whole.Read(texts, serializer, dataIdentifier);
    }
    Data::StringContainerToDictionaryProviderFormatter whole;
};

struct TornSerializer final : Data::IDataSerializer {
    TornSerializer() { Tear("new serializer"); }
    Data::SerializationFormat SerializationFormat() const override
    {
        Tear("SerializationFormat");
        return {};
    }
    std::string Serialize(const Engine::Type& type, const void* value) const override
    {
        Tear("Serialize");
        return Whole().Serialize(type, value);
    }
    void Deserialize(const Engine::Type& type, void* value, std::string_view text) const override
    {
        Tear("Deserialize");
        Whole().Deserialize(type, value, text);
    }
    // Gives the member as its interface, so Serialize and Deserialize are looked up in
    // IDataSerializer and not in BinaryDataSerializer.
    const IDataSerializer& Whole() const { return whole; }
    Data::Serialization::BinaryDataSerializer whole;
};

// Ignores the duration and keeps the end of each window instead. A window therefore ends only when
// a test calls the stored function.
struct TornBatcher final : Data::SaveRequestBatcher {
    TornBatcher() { Tear("new batcher"); }
    void BeginBatch(float, std::function<void()> end) override
    {
        // Stored before the tear, so even a BeginBatch that throws leaves its end behind.
        Ends().push_back(std::move(end));
        Tear("BeginBatch");
    }
    // Static, so the ends outlive the batcher and can be called after its service is gone. They
    // also pile up from test to test: who uses their indices must clear them first.
    static std::vector<std::function<void()>>& Ends()
    {
        static std::vector<std::function<void()>> ends;
        return ends;
    }
};

// Container A is made of these parts; B stands beside it.
struct TornRun : DataRun {
    // The former definition is put directly before the torn one in the history array, so a text
    // that is not empty must end with a comma. Batching is requested for B and not for A.
    explicit TornRun(const std::string& formerDefinition = {}, const std::filesystem::path& preferences = {})
        : DataRun(preferences,
              R"({"saveRequestBatcherTypeName":"Tests.TornBatcher","dataContainers":[{"key":"A",
              "uniqueDataIdentifier":"A","dataContainerDefinitionHistory":[)"
                  + formerDefinition + R"({"providerTypeName":"Tests.TornProvider",
              "formatterTypeName":"Tests.TornFormatter","dataSerializerTypeName":"Tests.TornSerializer"}]},)"
                  + MemoryContainer("B", R"("enableSaveBatching":true,)") + "]}")
    {
    }

    static void Describe()
    {
        MemoryProvider::Describe();
        Engine::Types ownTypes;
        ownTypes.Add<TornProvider>("Tests.TornProvider").Base<Data::IDataProvider>();
        ownTypes.Add<TornFormatter>("Tests.TornFormatter").Base<Data::IDataContainerFormatter>();
        ownTypes.Add<TornSerializer>("Tests.TornSerializer").Base<Data::IDataSerializer>();
        ownTypes.Add<TornBatcher>("Tests.TornBatcher").Base<Data::SaveRequestBatcher>();
    }
};

} // namespace

// Each case takes three runs: the first stores 1 in A and B, the second sets both to 2 while one
// call throws, the third reads what arrived. B must reach 2 in every case.
TEST(ThrowingParts, TakeNothingElseAlong)
{
    struct Case {
        std::string call;
        std::string answers; // While it throws.
        int stored;          // The value before that is 1, and 2 from then on.
    };
    // Each request adds its own prefix, then + or an error. A torn IsProfileEmpty thus gives "save
    // + can + profile failed ".
    const std::string saved = "save + can + ";
    // For the cases in which A takes no save at all; the stored value stays 1 in each of them.
    const std::string refused = "save cannot_save_data can cannot_save_data ";
    // The failure comes while the texts are made, before the store is written. A is still in
    // order, so CanSave says yes.
    const std::string unwritten = "save serialization_error can + ";
    for (const auto& [call, answers, stored] : {
             Case{"new provider", refused + "profile failed ", 1},
             {"IsAvailable", saved + "profile + ", 1}, // The default store has the new value.
             {"IsInitialized", refused + "profile + ", 1},
             {"Initialize", refused + "profile + ", 1},
             {"LoadAll", refused + "profile + ", 1},
             {"OnPropertiesLoaded", saved + "profile + ", 2},
             {"CanSave", "save + can cannot_save_data profile + ", 2},
             {"SaveAll", "save cannot_save_data can + profile + ", 1},
             {"IsProfileEmpty", saved + "profile failed ", 2},
             {"after the answer", saved + "profile + ", 2},
             {"Deinitialize", saved + "profile + ", 2},
             {"new formatter", refused + "profile failed ", 1},
             {"WritesEverything", refused + "profile failed ", 1},
             {"Read", refused + "profile + ", 1},
             {"Write", unwritten + "profile + ", 1},
             {"new serializer", refused + "profile failed ", 1},
             {"SerializationFormat", refused + "profile failed ", 1},
             {"Deserialize", refused + "profile + ", 1},
             {"Serialize", unwritten + "profile + ", 1},
         }) {
        SCOPED_TRACE(call);
        TornRun::Describe();
        {
            TornRun run;
            run.Get<int>("a", 1, "A");
            run.Get<int>("b", 1, "B");
            World::Current().Pause(true);
        }
        // Set only now, as the first run had to store its values undisturbed.
        MemoryProvider::Stores()["A"].torn = call;
        {
            TornRun run;
            EXPECT_TRUE(Core::IsInitialized());
            run.Get<int>("a", 0, "A")->SetValue(2);
            run.Get<int>("b", 0, "B")->SetValue(2);
            run.Data().Save("A", run.Note("save "));
            // The save has to be answered before CanSave is asked, or the answers would come in
            // another order.
            run.world.RunFrames(3);
            run.Data().CanSave("A", run.Note("can "));
            run.Data().GetProfileState(
                "DefaultProfile",
                [&](bool isSuccess, const Data::ProfileState&) { run.Note("profile ")({isSuccess, "failed"}); }, "A");
            EXPECT_EQ(run.TakeAnswers(), answers);
            World::Current().Pause(true);
            Core::Deinitialize();
            run.world.RunFrames(1);
            // A failure must be reported even where the answers show nothing of it, as with
            // Deinitialize.
            EXPECT_FALSE(run.world.TakeProblems().empty());
        }
        // The last run needs whole parts, or it would fail in the same way instead of showing what
        // was stored.
        MemoryProvider::Stores()["A"].torn.clear();
        TornRun run;
        // The default is 0, so a lost value could not pass for a stored 1 or 2.
        EXPECT_EQ(run.Get<int>("a", 0, "A")->Value(), stored);
        EXPECT_EQ(run.Get<int>("b", 0, "B")->Value(), 2);
    }
}

// Tears one call after another within a single run, to show that a failed save or delete or a
// failed reload does not bar later work.
TEST(ThrowingParts, AStoreThatThrowsOnceIsWrittenAgain)
{
    TornRun::Describe();
    TornRun run;
    run.world.ExpectProblem("It is torn.");
    run.world.ExpectProblem("Failed to delete properties in 'A'");
    auto& store = MemoryProvider::Stores()["A"];
    run.Get<int>("a", 1, "A");
    run.Get<int>("b", 1, "B");
    store.torn = "SaveAll";
    run.Data().SaveProperty("a", run.Note());
    run.world.RunFrames(3);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
    EXPECT_EQ(run.lastDetails, "It is torn.");
    store.torn.clear();
    // The value has not changed since the failed attempt. The property must still count as unsaved
    // and be written now.
    run.Data().SaveProperty("a", run.Note());
    run.world.RunFrames(3);
    EXPECT_EQ(run.TakeAnswers(), "+ ");

    store.torn = "DeleteProfileData";
    // ClearAll covers both containers and fails as a whole because of A. ClearProfileData names A
    // alone and passes on its own error.
    run.Data().ClearAll(run.Note());
    run.Data().ClearProfileData("DefaultProfile", run.Note(), "A");
    EXPECT_EQ(run.TakeAnswers(), "combined_operation_failed cannot_save_data ");
    // What could not be deleted from the store stays in memory too, while B is emptied despite the
    // failure beside it.
    EXPECT_EQ(run.Data().GetProperties("A").size(), 1u);
    EXPECT_EQ(run.Data().GetProperties("B").size(), 0u);
    World::Current().Pause(true);
    EXPECT_EQ(run.Get<int>("a", 0, "A")->Value(), 1);
    store.torn = "LoadAll";
    // Raised by hand to make the service load again while LoadAll throws. If A were then marked as
    // corrupted, the save below would be refused.
    store.provider->DataUpdated.Raise(); // A hiccup does not count as damage.
    run.Data().Save("A", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "+ ");
}

// The older format holds 1 and the newer one 2. When the newer store cannot be loaded, falling
// back to 1 could later overwrite the 2, so the container must fail to initialize instead.
TEST(ThrowingParts, OlderDataDoesNotReplaceWhatCannotBeLoaded)
{
    const Disk disk;
    const std::string former = R"({"providerTypeName":"Halvern.Data.KeystashDataProvider",
        "formatterTypeName":"Halvern.Data.DictionaryContainerFormatter"})";
    TornRun::Describe();
    {
        DataRun run(disk.preferences,
            R"({"dataContainers":[{"key":"A","uniqueDataIdentifier":"A","dataContainerDefinitionHistory":[)" + former
                + "]}]}");
        run.Get<int>("a", 1, "A");
        World::Current().Pause(true);
    }
    {
        // Made without the former definition and the disk, so the 1 stays where it is and the 2
        // goes to the memory store.
        TornRun run;
        run.Get<int>("a", 2, "A");
        World::Current().Pause(true);
    }
    MemoryProvider::Stores()["A"].torn = "LoadAll";
    {
        TornRun run(former + ",", disk.preferences);
        run.world.ExpectProblem("It is torn.");
        run.world.ExpectProblem("Marking container as corrupted.");
        run.Data().InitializeDataContainer("A", run.Note());
        EXPECT_EQ(run.TakeAnswers(), "initialization_failed ");
    }
    MemoryProvider::Stores()["A"].torn.clear();
    // Both definitions are present again and the store is whole: the 2 has survived the failed
    // run.
    EXPECT_EQ(TornRun(former + ",", disk.preferences).Get<int>("a", 0, "A")->Value(), 2);
}

TEST(ThrowingParts, WhoWaitsIsAnsweredWhenAStoreDoesNotStop)
{
    TornRun::Describe();
    TornRun run;
    run.world.ExpectProblem("It is torn.");
    run.world.ExpectProblem("Trying to save data container 'A' before it is initialized.");
    run.Get<int>("moves", 1, "A");
    // A has to hold the written property before the stores become slow, or there would be nothing
    // to move.
    run.Data().Save("A", {}, SaveUrgency::Immediate);
    for (const std::string container : {"A", "B"})
        MemoryProvider::Stores()[container].isSlow = true;
    MemoryProvider::Stores()["A"].torn = "Deinitialize";
    run.Data().MoveProperties("A", "B", run.Note());
    // Follows the move at once, while the slow stores still keep it waiting. Its callback must get
    // exactly one answer although the store throws while stopping.
    Core::Deinitialize();
    run.world.RunFrames(1);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
}

TEST(ThrowingParts, DamagedDataIsReportedWithoutADump)
{
    TornRun::Describe();
    // Six letters are no complete Base64 text, so decoding fails when A is loaded.
    MemoryProvider::Stores()["A"].texts = {{"chunk_A_0", "broken"}};
    // Makes the dump fail as well. That second failure must not hide the first or keep A from
    // being marked as corrupted.
    MemoryProvider::Stores()["A"].torn = "ContainerName";
    TornRun run;
    run.world.ExpectProblem("The text is no Base64.");
    run.world.ExpectProblem("Unable to save data dump. Exception:\nIt is torn.");
    run.world.ExpectProblem("Marking container as corrupted.");
    EXPECT_FALSE(run.Data().IsDataFormatCorrect("A"));
}

TEST(ThrowingParts, WithoutABatcherEachSaveIsWrittenAtOnce)
{
    for (const std::string call : {"new batcher", "BeginBatch"}) {
        TornRun::Describe();
        MemoryProvider::Stores()["A"].torn = call;
        TornRun run;
        run.world.ExpectProblem("It is torn.");
        run.Get<int>("b", 1, "B");
        run.Data().Save("B", run.Note());
        run.world.RunFrames(2);
        run.Data().SaveProperty("b", run.Note());
        // No test code calls an end here, so the two answers can come only from saves that did not
        // wait for a window.
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), "+ + ");
    }
}

// The first save opens window 0, the immediate one closes it and answers both, and the third opens
// window 1. Calling end 0 late must not close window 1; only end 1 may.
TEST(ThrowingParts, ABatcherEndsEachWindowOnce)
{
    TornRun::Describe();
    auto& ends = TornBatcher::Ends();
    ends.clear();
    {
        TornRun run;
        run.Get<int>("b", 1, "B");
        run.Data().Save("B", run.Note());
        run.Data().Save("B", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ + ");
        run.Data().Save("B", run.Note());
        ASSERT_EQ(ends.size(), 2u);
        ends[0]();
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), "") << "that window was closed";
        ends[1]();
        run.world.RunFrames(2);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
        run.Data().Save("B");
    }
    // Window 2 was still open when the run ended. Its end must do nothing, as what it would write
    // to no longer exists.
    ends[2](); // The service is gone.
}
