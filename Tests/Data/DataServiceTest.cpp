/*
 * Runs the data service against a preferences file or an in-memory store and checks what survives
 * saves, clears, profile switches, crashes and damaged data. A typical test writes values in one
 * DataRun, lets that scope end and starts another DataRun on the same Disk, so that the second can
 * know the values only from storage. Callbacks made by Note() collect their answers as text, "+ "
 * for a success or an error code, and TakeAnswers() hands them over and empties the list. Stores
 * that have to be damaged or broken at start are prepared before the DataRun is built, because
 * containers load while it starts.
 */
#include "DataRun.h"
#include "MemoryProvider.h"

#include "Core/Serialization/ReflectionUtility.h"
#include "Data/DataCommands.h"
#include "Data/DataService.h"
#include "Engine/Objects/SceneEvent.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "TesterGUI/Widgets/ElementFactory.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace Halvern;
using Data::SaveUrgency;
using Engine::Preferences;
using Engine::World;

namespace {

// Left out of the described types, so that a property of this type can exist but cannot be saved.
enum class Mood { Glad = 1 };

} // namespace

// Each round first compares the values with what the former rounds left and then changes them. The
// counter in "runs" goes 0, 1, 2, 3 and stays at 3 after Kill, because the 4 set in that round
// never reaches the disk.
TEST(DataService, KeepsValuesOverRuns)
{
    // Pause and Quit rely on the service saving by itself, KillAfterSave asks for the save, and
    // Kill does neither, so its changes must be lost.
    enum class End { Pause, Quit, KillAfterSave, Kill };
    const Disk disk;
    int expected = 0;
    for (const End end : {End::Pause, End::Quit, End::KillAfterSave, End::Kill, End::Pause}) {
        const auto atKill = disk.folder / "at-kill";
        {
            DataRun run(disk.preferences);
            const auto runs = run.Get<int>("runs", 0, run.Data().DefaultLocalContainerKey());
            const auto name = run.Get<std::string>("name", "nobody");
            const auto isOn = run.Get<bool>("isOn", true);
            const auto volume = run.Get<float>("volume", 1);
            EXPECT_EQ(runs->Value(), expected);
            // The text holds a letter of two bytes in UTF-8, a semicolon, a quote and a line
            // break, which a careless format could mistake for its own marks.
            EXPECT_EQ(name->Value(), expected ? "\xC3\xA4;\"\n" : "nobody");
            EXPECT_EQ(isOn->Value(), expected == 0);
            EXPECT_EQ(volume->Value(), expected ? 0.25f : 1);
            runs->SetValue(expected + 1);
            name->SetValue("\xC3\xA4;\"\n");
            isOn->SetValue(false);
            volume->SetValue(0.25f);
            run.world.RunFrames(2);
            if (end == End::Pause)
                World::Current().Pause(true);
            if (end == End::Quit)
                World::Current().Quit();
            if (end == End::KillAfterSave)
                run.Data().Save("Local", {}, SaveUrgency::Immediate);
            // Copied while the run is still alive. After the scope the copy replaces the file, so
            // whatever the end of the run writes does not count, just as after a real kill.
            std::filesystem::copy_file(disk.preferences, atKill, std::filesystem::copy_options::overwrite_existing);
            // Without its first letter the word matches both "Error" and "error".
            EXPECT_FALSE(run.world.HasLogged("rror")) << testing::PrintToString(run.world.log);
        }
        std::filesystem::rename(atKill, disk.preferences);
        // Counts the rounds whose changes were stored; a plain Kill adds nothing.
        expected += end != End::Kill;
    }
}

// The first run stores the values as defaults of new properties, and the second asks for the same
// keys with an empty default. None of the values equals that empty default, so one that was not
// loaded is noticed.
TEST(DataService, KeepsPlainValuesAndRefusesWhatItCouldNotReadAgain)
{
    const Disk disk;
    const TimePoint noon = std::chrono::sys_days(std::chrono::year(2024) / 2 / 29) + std::chrono::hours(12);
    // Chosen near the edges of their types: 4,000,000,000 is too large for a signed 32-bit number,
    // -1 shifted by 40 needs more than 32 bits, the inverted zero is the largest 64-bit number,
    // and 0.1 has no exact binary form.
    const std::tuple values(u'\u00e4', std::int8_t(-5), std::uint8_t(200), std::int16_t(-300), std::uint16_t(60000),
        4'000'000'000u, std::int64_t(-1) << 40, ~std::uint64_t(), 0.1, std::vector<std::uint8_t>{0, 255},
        TimeSpan(std::chrono::minutes(-90)), noon);
    // Both runs go through this function, so they build the same keys: "Local0" to "Local11", then
    // "Internal0" to "Internal11". The container is part of the key because a property key belongs
    // to one container only.
    const auto visitAll = [&values](const auto& visit) {
        for (const std::string container : {"Local", "Internal"}) {
            int number = 0;
            const auto visitOne = [&](const auto& value) {
                visit(container + std::to_string(number++), value, container);
            };
            // A fold over the comma operator runs from left to right, which ties each number to
            // the same value in both runs.
            std::apply([&](const auto&... all) { (visitOne(all), ...); }, values);
        }
    };
    // Stands before the runs and so outlives them; the described types are still there while a run
    // shuts down.
    Engine::Types ownTypes;
    SmartProperty<Mood>::Describe(ownTypes); // But not the mood itself.
    {
        DataRun run(disk.preferences);
        run.world.ExpectProblem("Property 'mood' with tag '' will not be saved");
        run.Get<Mood>("mood", Mood::Glad);
        visitAll([&]<class T>(const std::string& key, const T& value, const std::string& container) {
            run.Get<T>(key, value, container);
        });
        run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
        run.Data().Save("Internal", run.Note(), SaveUrgency::Immediate);
        // Immediate saves have answered by the time the call returns, so no frame has to run in
        // between.
        EXPECT_EQ(run.TakeAnswers(), "+ + ");
    }
    DataRun run(disk.preferences);
    EXPECT_TRUE(run.Data().IsDataFormatCorrect("Local"));
    visitAll([&]<class T>(const std::string& key, const T& value, const std::string& container) {
        EXPECT_TRUE(run.Get<T>(key, {}, container)->Value() == value) << key;
    });
}

// A save that is not immediate finishes in later frames, yet it must store the object as it was at
// the call, even though the caller keeps a pointer to it and changes it meanwhile.
TEST(DataService, SavesSharedObjectsAsTheyAreWhenItIsAsked)
{
    struct Album {
        std::vector<std::string> pictures;
    };
    Engine::Types ownTypes;
    ownTypes.Add<Album>("Tests.Album").Field("pictures", &Album::pictures);
    SmartProperty<std::shared_ptr<Album>>::Describe(ownTypes);
    const Disk disk;
    {
        DataRun run(disk.preferences);
        // The size gives the save enough work that a copy taken too late would show the change
        // below.
        const auto album = std::make_shared<Album>(Album{std::vector<std::string>(100'000, "mill")});
        run.Get<std::shared_ptr<Album>>("album", album);
        run.Data().Save("Local", run.Note());
        album->pictures.back() = "rain"; // Long before a worker would come to it.
        run.world.RunFrames(5);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
    }
    DataRun run(disk.preferences);
    const auto album = run.Get<std::shared_ptr<Album>>("album")->Value();
    // Stops the test here if nothing was loaded, since the next line dereferences the pointer.
    ASSERT_TRUE(album);
    EXPECT_EQ(album->pictures, std::vector<std::string>(100'000, "mill"));
}

// A failed write must not lose anything: the changed value and the chosen profile stay pending and
// reach the disk once writing works again.
TEST(DataService, WhatAFullDiskRefusesIsWrittenLater)
{
    const std::string profiles = R"({"profiles":[{"key":"First"},{"key":"Second","uniqueIdentifier":"p2"}]})";
    const Disk disk;
    {
        DataRun run(disk.preferences, profiles);
        run.world.ExpectProblem("The preferences could not be written");
        const auto coins = run.Get<int>("coins", 1);
        // Puts coins = 1 on the disk while writing still works, so that a final 2 can only come
        // from the later write.
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
        const auto journal = disk.preferences.string() + "-journal"; // Nothing is written without one.
        // A folder of the journal's name keeps the journal file from being created, which makes
        // writes fail until the folder is removed.
        std::filesystem::create_directory(journal);
        coins->SetValue(2);
        run.Data().SwitchProfile("Second");
        run.world.RunFrames(3);
        // The switch takes effect in the running service although it could not be written.
        EXPECT_EQ(run.Data().CurrentProfileKey(), "Second");
        // Has to happen before the scope ends, because the end of the run is the last chance to
        // write what is pending.
        std::filesystem::remove(journal);
    }
    DataRun run(disk.preferences, profiles);
    // The new run was not told the profile; it took it from the stored data.
    EXPECT_EQ(run.Data().CurrentProfileKey(), "Second");
    run.Data().SwitchProfile("First");
    run.world.RunFrames(3);
    EXPECT_EQ(run.Get<int>("coins")->Value(), 2);
}

// No folder can be made under /proc, so the file can never be created and every flush fails. Both
// the queued and the immediate way of saving have to pass that on to their callbacks.
TEST(DataService, AFailedFlushIsReported)
{
    DataRun run("/proc/nowhere/preferences");
    run.world.ExpectProblem("The preferences could not be written");
    run.Get<int>("a", 1);
    run.Data().Save("Local", run.Note());
    // The queued save answers only while frames run; the immediate one below needs none.
    run.world.RunFrames(2);
    run.Data().SaveProperty("a", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data cannot_save_data ");
    EXPECT_EQ(run.lastDetails, "The preferences could not be written.");
}

// The first round stores a text that needs three chunks, the second replaces it by a short one.
// The surplus chunks must then disappear, from the list of chunks as well as from the store.
TEST(DataService, LongTextsAreStoredInChunks)
{
    const Disk disk;
    // These are 449,003 characters. Two chunks of 262,139 would hold 524,278, so the third one
    // shows that the stored form is longer than the text itself.
    const std::string text = std::string(449'000, 'x') + "end";
    // Gives 0 for a key that is not stored, which is how the checks below see that a chunk is
    // gone.
    const auto length = [](const std::string& key) { return Preferences::GetText(key).size(); };
    for (const bool isLong : {true, false}) {
        DataRun run(disk.preferences);
        // The tag contains the two underscores that also stand between chunk number and tag in the
        // stored key, as in "chunk_0_0__T__0".
        const auto property = run.Get<std::string>("long", "", "Local", "T__0");
        EXPECT_EQ(property->Value(), isLong ? "" : text);
        property->SetValue(isLong ? text : "short");
        run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
        // This entry lists the stored keys, parted by semicolons. A reader depends on it, so it
        // has to shrink together with the chunks.
        EXPECT_EQ(Preferences::GetText("dict_formatter_meta_0"),
            isLong ? "chunk_0_0__T__0;chunk_0_1__T__0;chunk_0_2__T__0" : "chunk_0_0__T__0");
        if (isLong)
            EXPECT_EQ(length("chunk_0_0__T__0"), 262139u);
        EXPECT_EQ(length("chunk_0_1__T__0"), isLong ? 262139u : 0);
        EXPECT_EQ(length("chunk_0_2__T__0") > 0, isLong);
    }
    EXPECT_EQ(DataRun(disk.preferences).Get<std::string>("long", "", "Local", "T__0")->Value(), "short");
}

// A semicolon parts the keys in the stored list, yet a container may have it as its identifier.
// The second run has to find the 5 that the first one stored, with either formatter.
TEST(DataService, AnIdentifierMayHoldWhatPartsTheStoredKeys)
{
    struct Case {
        std::string formatter;
        std::vector<std::string> tags;
        std::string storedKey; // Where earlier versions have it.
    };
    // The chunk formatter builds the key from "chunk_", the identifier ";", the chunk number 0 and
    // the tag, which gives "chunk_;_0__Tag". The dictionary formatter uses the property's own key,
    // "gems".
    for (const auto& [formatter, tags, storedKey] :
        {Case{"StringContainerToDictionaryProviderFormatter", {"", "Tag"}, "chunk_;_0__Tag"},
            Case{"DictionaryContainerFormatter", {""}, "gems"}}) {
        const Disk disk;
        for (const bool isFirst : {true, false}) {
            DataRun run(disk.preferences,
                R"({"dataContainers":[{"key":"Odd","uniqueDataIdentifier":";",
                "dataContainerDefinitionHistory":[{"providerTypeName":"Halvern.Data.KeystashDataProvider",
                "formatterTypeName":"Halvern.Data.)"
                    + formatter + "\"}]}]}");
            for (const std::string& tag : tags) {
                for (const char* key : {"coins", "gems"}) {
                    // The tag is appended to the key, giving "coins" and "coinsTag", because one
                    // property key cannot be used with two tags.
                    const auto property = run.Get<int>(key + tag, 0, "Odd", tag);
                    EXPECT_EQ(property->Value(), isFirst ? 0 : 5) << formatter;
                    property->SetValue(5);
                }
            }
            run.Data().Save("Odd", run.Note(), SaveUrgency::Immediate);
            EXPECT_EQ(run.TakeAnswers(), "+ ");
            EXPECT_TRUE(Preferences::Has(storedKey));
        }
    }
}

// A child process saves pairs of equal numbers without pause and is killed at a different moment
// in each round. Whatever the file then holds, both numbers must be equal, though their different
// tags put them into different chunks.
TEST(DataService, AKilledProcessLeavesOneStateOrTheOther)
{
    const Disk disk;
    int last = 0;
    for (int round = 0; round < 6; round++) {
        // The child sends a byte after each save. The parent waits for the first one, so at least
        // one new save is complete before the kill.
        int hasSaved[2];
        ASSERT_EQ(pipe(hasSaved), 0);
        const pid_t child = fork();
        if (child == 0) {
            setenv("TMPDIR", disk.folder.c_str(), 1); // Nobody else removes what it leaves.
            DataRun run(disk.preferences);
            const auto first = run.Get<int>("first", 0, "Local", "A");
            const auto second = run.Get<int>("second", 0, "Local", "B");
            while (true) {
                first->SetValue(first->Value() + 1);
                // The two are unequal only between these two lines, never when a save begins, so
                // unequal numbers on the disk would mean half a save.
                second->SetValue(first->Value());
                run.Data().Save("Local", {}, SaveUrgency::Immediate);
                // The byte sent is the zero that ends the empty literal. On failure _exit leaves
                // at once, without running the destructors and exit handlers that the child
                // inherited from the test program.
                if (write(hasSaved[1], "", 1) != 1)
                    _exit(1);
            }
        }
        char byte = 0;
        EXPECT_EQ(read(hasSaved[0], &byte, 1), 1);
        // Waits 0, 7.3, 14.6 and up to 36.5 milliseconds, so that the kill falls into different
        // stages of a save.
        usleep(static_cast<useconds_t>(7'300 * round));
        // This signal cannot be caught, so the child gets no chance to finish or tidy up.
        kill(child, SIGKILL);
        // The child must be gone before the parent opens the same file.
        waitpid(child, nullptr, 0);
        close(hasSaved[0]);
        close(hasSaved[1]);
        DataRun run(disk.preferences);
        const int value = run.Get<int>("first", 0, "Local", "A")->Value();
        EXPECT_EQ(value, run.Get<int>("second", 0, "Local", "B")->Value());
        // Each round starts from the stored number and saves at least once, so the number has to
        // grow; staying equal would mean that a finished save was lost.
        EXPECT_GT(value, last);
        last = value;
    }
}

// Goes through the ways of clearing one after the other, each run starting from what the former
// one left on the disk.
TEST(DataService, ClearedDataStaysClearedAndLaterSavesAreFound)
{
    const Disk disk;
    {
        DataRun run(disk.preferences);
        run.Get<int>("a", 1);
        run.Get<int>("b", 2);
        run.Data().Save("Local", run.Note("under way"));
        run.Data().Clear("Local", run.Note());
        // The clear does not overtake the save that is still under way. The save is answered
        // first, and both answers are there without a frame having run.
        EXPECT_EQ(run.TakeAnswers(), "under way+ + ");
        EXPECT_FALSE(Preferences::Has("chunk_0_0"));
        run.Get<int>("b", 3);
        // The value 3 is a default that was never set explicitly; saving the property by name
        // stores it all the same. "a" was not asked for again and stays cleared.
        run.Data().SaveProperty("b", run.Note(), SaveUrgency::Immediate);
    }
    {
        DataRun run(disk.preferences);
        EXPECT_EQ(run.Get<int>("a", -1)->Value(), -1);
        EXPECT_EQ(run.Get<int>("b", -1)->Value(), 3);
        // The stored data only: the next save finds its way back.
        run.Data().ClearProfileData("DefaultProfile", run.Note());
        // The chunk is gone, but the properties still live in memory, which is why SaveAll can
        // write them again and the next run finds "b" with 3.
        EXPECT_FALSE(Preferences::Has("chunk_0_0"));
        run.Data().SaveAll(run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ + ");
    }
    {
        DataRun run(disk.preferences);
        run.world.ExpectProblem("Data Container '' not found");
        EXPECT_EQ(run.Get<int>("b", -1)->Value(), 3);
        run.Data().Clear(run.Data().DefaultCloudContainerKey(), run.Note()); // There is none.
        EXPECT_EQ(run.TakeAnswers(), "container_not_found ");
        // The clear that found no container left the others alone.
        EXPECT_EQ(run.Get<int>("b", -1)->Value(), 3);
        run.Data().ClearAllAndReinitialize(run.Note());
        // The services stop and start again here, and the answer comes after that. Afterwards "b"
        // is unknown and takes the default -1.
        run.world.RunFrames(3);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
        EXPECT_EQ(run.Get<int>("b", -1)->Value(), -1);
    }
    DataRun run(disk.preferences, R"({"allowClear":false})");
    run.world.ExpectProblem("clearing properties is disabled");
    run.Data().ClearAll(run.Note());
    run.Data().Clear("Unknown", run.Note());
    // Even the unknown container is answered with invalid_operation and not container_not_found:
    // whether clearing is allowed is decided before the container is looked up.
    EXPECT_EQ(run.TakeAnswers(), "invalid_operation invalid_operation ");
}

// Follows two profiles over two runs and then starts without any profiles, to see that neither
// data nor the remembered choice leaks from one to the other.
TEST(DataService, EachProfileHasItsOwnData)
{
    const Disk disk;
    const std::string profiles =
        R"({"profiles":[{"key":"First","uniqueIdentifier":""},{"key":"Second","uniqueIdentifier":"p2"}]})";
    // The callback writes into a local variable, so this works only because the states are
    // reported before GetProfilesStates returns. Without an answer the text would stay empty and
    // match none of the expectations.
    const auto states = [](DataRun& run) {
        std::string text;
        run.Data().GetProfilesStates([&](bool isSuccess, const std::vector<Data::ProfileState>& all) {
            text = isSuccess ? "" : "failed";
            for (const Data::ProfileState& state : all)
                text += state.key + (state.isEmpty ? " empty " : " used ");
        });
        return text;
    };
    {
        DataRun run(disk.preferences, profiles);
        run.world.ExpectProblem("Profile does not exist 'Third'");
        run.world.ExpectProblem("Profile already set to 'First'");
        EXPECT_EQ(states(run), "First empty Second empty ");
        run.Get<int>("coins", 5);
        run.Data().SwitchProfile("Third");
        run.Data().SwitchProfile("First");
        run.world.RunFrames(3);
        // An unknown profile and the one already in use are both refused, and the service stays
        // where it was.
        EXPECT_EQ(run.Data().CurrentProfileKey(), "First");
        run.Data().SwitchProfile("Second");
        run.world.RunFrames(3);
        EXPECT_EQ(run.Data().CurrentProfileKey(), "Second");
        // The default 7 is taken because the 5 belongs to the first profile.
        EXPECT_EQ(run.Get<int>("coins", 7)->Value(), 7);
        World::Current().Pause(true);
        // The identifier of the profile stands before the stored key, parted by "#". The first
        // profile has an empty identifier.
        EXPECT_TRUE(Preferences::Has("p2#chunk_0_0"));
        // Nobody saved the first profile explicitly; the switch away from it did.
        EXPECT_EQ(states(run), "First used Second used ");
    }
    {
        DataRun run(disk.preferences, profiles);
        run.world.ExpectProblem("Profile does not exist 'Third'");
        EXPECT_EQ(run.Get<int>("coins")->Value(), 7);
        // The current profile is the second one, so this clears a profile that is not loaded.
        run.Data().ClearProfileData("First", run.Note());
        run.Data().ClearProfileData("Third", run.Note());
        EXPECT_EQ(run.TakeAnswers(), "+ profile_not_found ");
        EXPECT_EQ(states(run), "First empty Second used ");
    }
    // A profile that is no longer configured.
    DataRun run(disk.preferences);
    EXPECT_EQ(run.Data().CurrentProfileKey(), "");
    // Neither the cleared 5 nor the 7 of the second profile shows up in a run without profiles.
    EXPECT_EQ(run.Get<int>("coins", -1)->Value(), -1);
}

// Damage in one chunk must not cost the user anything more: the damaged text stays in place for a
// rescue, a copy goes into a dump folder, and saving is refused until somebody clears the
// container.
TEST(DataService, DamagedDataIsKeptDumpedOnceAndNeverOverwritten)
{
    const Disk disk;
    std::string damaged;
    {
        DataRun run(disk.preferences);
        run.Get<int>("a", 1);
        run.Get<int>("whole", 7, "Local", "tag");
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
        // Cuts the chunk of the properties without a tag. "whole" has a tag, lives in a chunk of
        // its own and can still be read.
        damaged = Preferences::GetText("chunk_0_0").substr(0, 100);
        Preferences::SetText("chunk_0_0", damaged);
    }
    DataRun run(disk.preferences);
    run.world.ExpectProblem("The data ends too early.");
    run.world.ExpectProblem("invalid data");
    run.world.ExpectProblem("corrupted");
    for (int start = 0; start < 2; start++) {
        EXPECT_FALSE(run.Data().IsDataFormatCorrect("Local"));
        EXPECT_EQ(run.Get<int>("a", 2)->Value(), 2);
        EXPECT_EQ(run.Get<int>("whole", 0, "Local", "tag")->Value(), 7);
        run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
        // Pausing normally saves, and here it must leave the damaged chunk alone. It has no
        // callback, so the list below holds only the answer to the explicit save.
        World::Current().Pause(true);
        World::Current().Pause(false);
        EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
        EXPECT_EQ(Preferences::GetText("chunk_0_0"), damaged);
        // Restarts the services within the same run, so that world and folders stay the same and a
        // second dump of the same damage would be noticed.
        Core::Deinitialize([] { Core::Initialize(); });
        run.world.RunFrames(3);
    }
    std::vector<std::filesystem::path> dumps;
    for (const auto& file : std::filesystem::directory_iterator(run.folders.persistent / "DataContainerDump"))
        dumps.push_back(file.path());
    // The services have started three times by now, once with the run and twice in the loop, and
    // still there is one dump.
    ASSERT_EQ(dumps.size(), 1u);
    EXPECT_EQ(TestFolders::Read(dumps[0]), damaged);
    EXPECT_TRUE(dumps[0].filename().string().starts_with("StringSerializedDataContainer_2"));
    EXPECT_TRUE(run.world.HasLogged("Marking container as corrupted"));

    // Clearing is what ends the refusal; the save below is accepted again.
    run.Data().ClearAndReinitialize("Local", run.Note());
    run.world.RunFrames(3);
    run.Get<int>("a", 3);
    run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "+ + ");
}

// Presses the button on the testers' page as a person would and checks that it repairs container A
// without touching the healthy B.
TEST(DataService, ATesterMayClearWhatIsDamaged)
{
    MemoryProvider::Describe();
    MemoryProvider::Stores()["A"].texts = {{"chunk_A_0", "broken"}};
    DataRun run({}, R"({"dataContainers":[)" + MemoryContainer("A") + "," + MemoryContainer("B") + "]}");
    run.world.ExpectProblem("The text is no Base64.");
    run.world.ExpectProblem("Saved invalid data dump");
    run.world.ExpectProblem("on the testers' page \"Saved Data\"");
    run.Get<int>("b", 1, "B");
    run.Data().Save("B", {}, SaveUrgency::Immediate);

    using namespace TesterGUI;
    // Creates the page by its registered name, which works only as long as that name stays the
    // same.
    const auto page = Utility::ReflectionUtility::CreateInstance<ITesterGUIFoldout>("Halvern.Data.SavedDataFoldout");
    Element content;
    page->FillContent(ElementFactory::For(content));
    // The button is the last child of the entry called "Clear A". The cast to a reference throws
    // if another kind of element stands there, so a changed layout fails the test.
    for (const auto& child : content.Children()) {
        if (child->text == "Clear A")
            dynamic_cast<Button&>(*child->Children().back()).Click();
    }
    run.world.RunFrames(2);
    EXPECT_TRUE(run.Data().IsDataFormatCorrect("A"));
    EXPECT_EQ(run.Get<int>("b", 0, "B")->Value(), 1);
}

// Both containers are damaged at the same start, so their dumps are written almost at once and
// must not replace each other.
TEST(DataService, EachDamagedContainerHasItsDump)
{
    MemoryProvider::Describe();
    for (const std::string key : {"A", "B"})
        MemoryProvider::Stores()[key].texts = {{"chunk_" + key + "_0", "broken " + key}};
    DataRun run({}, R"({"dataContainers":[)" + MemoryContainer("A") + "," + MemoryContainer("B") + "]}");
    run.world.ExpectProblem("The text is no Base64.");
    run.world.ExpectProblem("Saved invalid data dump");
    run.world.ExpectProblem("Marking container as corrupted.");
    // A set, because a directory is listed in no particular order.
    std::set<std::string> dumps;
    for (const auto& file : std::filesystem::directory_iterator(run.folders.persistent / "DataContainerDump"))
        dumps.insert(TestFolders::Read(file.path()));
    EXPECT_EQ(dumps, (std::set<std::string>{"broken A", "broken B"}));
}

// The first request for a key fixes its type, container and tag. Later requests that disagree are
// reported and must leave the first property as it is.
TEST(DataService, PropertiesKeepTheirFirstTypeAndContainer)
{
    struct Case {
        std::string log;
        std::function<bool(DataRun&)> request; // Gives whether there is a property.
    };
    DataRun run;
    run.world.ExpectProblem("'x' is a temporary property");
    const auto number = run.Get<int>("number", 5, "Local", "tag");
    // The same object comes back, and the new default 6 is ignored.
    EXPECT_EQ(run.Get<int>("number", 6, "Local", "tag"), number);
    // A request for another type gets no property at all. The other cases still hand one out, so
    // that the caller can go on, but complain that it does not fit or will not be saved; their
    // lambdas negate the pointer, so false is the expected result in each case.
    for (const auto& [log, request] : {
             Case{"already created with different type 'Halvern.SmartProperty`1[[Int32, Vantor]]'",
                 [](DataRun& run) { return run.Get<float>("number", 1, "Local", "tag") != nullptr; }},
             {"from two different data containers: 'Local' and 'Internal'",
                 [](DataRun& run) { return !run.Get<int>("number", 1, "Internal", "tag"); }},
             {"with two different tags: 'tag' and ''", [](DataRun& run) { return !run.Get<int>("number"); }},
             {"'Nowhere' is not valid data container", [](DataRun& run) { return !run.Get<int>("x", 1, "Nowhere"); }},
             {"'a;b' with tag '' will not be saved", [](DataRun& run) { return !run.Get<int>("a;b"); }},
             {"'d' with tag '' will not be saved", [](DataRun& run) { return !run.Get<Mood>("d"); }},
             {"'c' with tag ';' will not be saved", [](DataRun& run) { return !run.Get<int>("c", 1, "", ";"); }},
         }) {
        // Empties the log, so that a match below comes from this request and not from an earlier
        // one.
        run.world.TakeLog();
        EXPECT_FALSE(request(run));
        EXPECT_TRUE(run.world.HasLogged(log)) << log;
    }
    EXPECT_EQ(number->Value(), 5);
    // The temporary properties handed out above do not count as part of the container.
    EXPECT_EQ(run.Data().GetProperties("Local").size(), 1u);
    EXPECT_EQ(run.Data().GetPropertyValueType("number"), &Engine::TypeOf<int>());
    run.Data().SaveProperty("x", run.Note());
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
    EXPECT_EQ(run.lastDetails, "Property 'x' is a temporary property and as such cannot be saved.");
}

// A scene names class and operation as text and passes the values in a component. The property did
// not exist before, so the command also has to create it.
TEST(DataService, ScenesMaySetProperties)
{
    DataRun run;
    auto& parameter = Engine::SceneObject::Create("Button").AddComponent<Data::SetStringPropertyParam>();
    parameter.propertyKey = "colour";
    parameter.propertyValue = "red";
    Engine::SceneCall{
        .classType = "Halvern.Data.DataCommands", .operation = "SetStringProperty", .component = &parameter}
        .Run({});
    EXPECT_EQ(run.Get<std::string>("colour")->Value(), "red");
}

// A store that cannot be read must give a failed answer; reporting an empty profile could lead a
// caller to overwrite data that is still there.
TEST(DataService, AProfileWhoseStoreFailsIsNotCalledEmpty)
{
    MemoryProvider::Describe();
    DataRun run({}, R"({"dataContainers":[)" + MemoryContainer("Local") + "]}");
    for (const bool fails : {false, true}) {
        MemoryProvider::Stores()["Local"].fails = fails;
        run.Data().GetProfileState(
            "DefaultProfile", [&](bool isSuccess, const Data::ProfileState&) { EXPECT_EQ(isSuccess, !fails); });
    }
}

// The containers are configured not to start by themselves. Asking for the profile's state and
// clearing it must work on the store directly and must not start them as a side effect.
TEST(DataService, AContainerThatWasNeverStartedStillKnowsItsProfiles)
{
    MemoryProvider::Describe();
    // Whether this text could be decoded does not matter, since it is never loaded.
    MemoryProvider::Stores()["A"].texts = {{"chunk_A_0", "old"}};
    MemoryProvider::Stores()["B"].texts = {{"chunk_B_0", "old"}};
    DataRun run({},
        R"({"dataContainers":[)" + MemoryContainer("A", R"("initializeAutomatically":false,)") + ","
            + MemoryContainer("B", R"("initializeAutomatically":false,)") + "]}");
    const auto isEmpty = [&] {
        bool all = false;
        run.Data().GetProfilesStates([&](bool isSuccess, const std::vector<Data::ProfileState>& states) {
            EXPECT_TRUE(isSuccess);
            // There is one state, that of the default profile; at() throws if the list is empty.
            all = states.at(0).isEmpty;
        });
        return all;
    };
    EXPECT_FALSE(isEmpty());
    run.Data().ClearProfileData("DefaultProfile", run.Note());
    EXPECT_EQ(run.TakeAnswers(), "+ ");
    EXPECT_TRUE(isEmpty());
    EXPECT_FALSE(run.Data().IsContainerInitialized("A"));
}

// Two requests arrive before the services restart. Neither may be dropped or answered early: the
// list is empty before the frame and holds both answers after it.
TEST(DataService, EachClearIsAnsweredWhenTheServicesRunAgain)
{
    DataRun run;
    run.Data().ClearAndReinitialize("Local", run.Note());
    run.Data().ClearAndReinitialize("Internal", run.Note());
    EXPECT_EQ(run.TakeAnswers(), "");
    run.world.RunFrames(1);
    EXPECT_EQ(run.TakeAnswers(), "+ + ");
    EXPECT_TRUE(Core::IsInitialized());
}

// An empty key leaves the service without the internal container, where the chosen profile is
// kept. The switch is then refused instead of being forgotten at the next start.
TEST(DataService, AProfileNeedsAContainerThatRemembersIt)
{
    DataRun run({}, R"({"internalDataContainer":{"key":""},"profiles":[{"key":"First"},
        {"key":"Second","uniqueIdentifier":"p2"}]})");
    run.world.ExpectProblem("there is no internal data container");
    run.Data().SwitchProfile("Second");
    run.world.RunFrames(3);
    EXPECT_EQ(run.Data().CurrentProfileKey(), "First");
    EXPECT_TRUE(run.Data().GetProperties("Local").empty());
}

// The store fails from the beginning, so the container falls back to the preferences. It counts as
// unavailable but still saves, under the key it would have had in its own store.
TEST(DataService, AnUnavailableStoreGivesWayToThePreferences)
{
    MemoryProvider::Describe();
    MemoryProvider::Stores()["Local"].fails = true;
    DataRun run({}, R"({"dataContainers":[)" + MemoryContainer("Local") + "]}");
    run.world.ExpectProblem("'Tests.MemoryProvider' is unavailable");
    EXPECT_FALSE(run.Data().IsContainerAvailable("Local"));
    run.Get<int>("a");
    run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "+ ");
    EXPECT_TRUE(Preferences::Has("chunk_Local_0"));
}

TEST(DataService, RefusesToSaveWhileItDoesNotRun)
{
    DataRun run;
    run.world.ExpectProblem("until 'DataService' is initialized");
    run.world.ExpectProblem("until all data containers are initialized");
    run.world.ExpectProblem("not yet initialized");
    // A second service that is never initialized, beside the running one. Each call has to answer
    // its callback with an error at once, so that no caller waits forever.
    Data::DataService service;
    service.Save("Local", run.Note(), SaveUrgency::Normal);
    service.SaveAll(run.Note(), SaveUrgency::Normal);
    service.SaveProperty("a", run.Note(), SaveUrgency::Normal);
    service.CanSave("Local", run.Note());
    service.DeleteProperties({"a"}, run.Note(), SaveUrgency::Normal);
    service.InitializeDataContainer("Local", run.Note());
    EXPECT_EQ(run.TakeAnswers(),
        "cannot_save_data cannot_save_data cannot_save_data cannot_save_data cannot_save_data initialization_failed ");
}

// A delete or clear that could not be written is reported as failed and must be undone completely.
// If its removals stayed pending, the next successful flush would carry them out after all.
TEST(DataService, ADeleteOrClearThatFailsIsNotCarriedOutLater)
{
    for (const bool isClear : {false, true}) {
        SCOPED_TRACE(isClear);
        const Disk disk;
        DataRun run(disk.preferences);
        run.Get<int>("a", 3);
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
        const std::string stored = Preferences::GetText("chunk_0_0");

        const auto journal = disk.preferences.string() + "-journal"; // Nothing is written without one.
        std::filesystem::create_directory(journal);
        run.world.ExpectProblem("The preferences could not be written");
        isClear ? run.Data().Clear("Local", run.Note())
                : run.Data().DeleteProperty("a", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "cannot_save_data ");
        // The property is still in memory with its value, not with the default 0.
        EXPECT_EQ(run.Get<int>("a")->Value(), 3);

        std::filesystem::remove(journal);
        // Writing works again now, so anything left over from the failed attempt would reach the
        // store here and change the two entries compared below.
        EXPECT_TRUE(Preferences::Flush());
        EXPECT_EQ(Preferences::GetText("chunk_0_0"), stored);
        EXPECT_EQ(Preferences::GetText("dict_formatter_meta_0"), "chunk_0_0");
    }
}

// A switch is carried out in later frames. Until then the service still holds the former profile,
// whose properties may change but must not be deleted or cleared.
TEST(DataService, AProfileRunsOnAfterAClearAndKeepsChangesUpToItsStop)
{
    DataRun run({}, R"({"profiles":[{"key":"Default"},{"key":"Second","uniqueIdentifier":"p1"}]})");
    const auto change = [&](const char* profile) {
        run.Data().SwitchProfile(profile);
        run.world.RunFrames(3);
        // Inside a lambda a failed ASSERT leaves only the lambda, and the test goes on.
        ASSERT_EQ(run.Data().CurrentProfileKey(), profile);
    };
    change("Second");
    run.Data().ClearAll();
    EXPECT_EQ(run.Data().CurrentProfileKey(), "Second");

    const auto late = run.Get<int>("late");
    run.Data().SwitchProfile("Default");
    // Set after the switch was requested but before it happens, so the 7 belongs to "Second" and
    // has to be found there at the end.
    late->SetValue(7);
    run.world.ExpectProblem("still holds the data of the former profile");
    EXPECT_FALSE(run.Data().RemoveProperty("late"));
    run.Data().DeleteProperty("late", run.Note());
    run.Data().ClearAll(run.Note());
    run.Data().ClearProfileData("Second", run.Note());
    EXPECT_EQ(run.TakeAnswers(), "invalid_operation invalid_operation invalid_operation ");
    run.world.RunFrames(3);
    // "Default" never had this property, so it starts at 0 there.
    EXPECT_EQ(run.Get<int>("late")->Value(), 0);
    change("Second");
    EXPECT_EQ(run.Get<int>("late")->Value(), 7);
}

// Saving one property writes that one and those already stored, not whatever else has been
// created. The second round never asks for "first", which must survive nevertheless, while "draft"
// exists in both rounds and is never stored.
TEST(DataService, SavingOnePropertyLeavesOutThoseThatWereNeverSaved)
{
    const Disk disk;
    for (const char* key : {"first", "second"}) {
        DataRun run(disk.preferences);
        run.Get<int>("draft", 1);
        run.Get<int>(key, 1);
        run.Data().SaveProperty(key, {}, SaveUrgency::Immediate);
    }
    DataRun run(disk.preferences);
    EXPECT_TRUE(run.Data().ContainsPropertyKey("first"));
    EXPECT_TRUE(run.Data().ContainsPropertyKey("second"));
    EXPECT_FALSE(run.Data().ContainsPropertyKey("draft"));
}
