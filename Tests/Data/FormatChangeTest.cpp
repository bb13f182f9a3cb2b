/*
 * Checks that data stored under an old configuration can still be used under a newer one. The
 * tests assemble JSON configurations from the pieces made by Definition() and start DataRun with
 * them. A container's definition history runs from oldest to newest: data is looked for in the
 * older forms and written in the last one. Converters, renamed types and containers that load late
 * are covered in the same way, mostly by writing in one run and reading in the next.
 */
#include "DataRun.h"

#include "Data/Configuration/DataConfigNode.h"
#include "Data/Containers/ISmartPropertyConverter.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Data::SaveUrgency;
using Engine::Preferences;

namespace {

// "2" becomes 2.
struct TextToNumber final : Data::ISmartPropertyConverter {
    // For a text such as "two" std::stoi throws, and the property then has to keep its old value
    // and type.
    std::shared_ptr<ISmartProperty> ConvertSmartProperty(const std::shared_ptr<ISmartProperty>& property) override
    {
        return std::make_shared<SmartProperty<int>>(std::stoi(property->ToString()));
    }
};
struct Twice final : Data::ISmartPropertyConverter {
    // Expects a number and therefore has to come after TextToNumber in the list; with a text the
    // cast to a reference throws.
    std::shared_ptr<ISmartProperty> ConvertSmartProperty(const std::shared_ptr<ISmartProperty>& property) override
    {
        return std::make_shared<SmartProperty<int>>(2 * dynamic_cast<SmartProperty<int>&>(*property).Value());
    }
};

// Not described globally. One test below registers it for itself; elsewhere a value of this type
// cannot be saved.
enum class Colour { Red, Blue };

// Of a type that is not described.
struct ToColour final : Data::ISmartPropertyConverter {
    std::shared_ptr<ISmartProperty> ConvertSmartProperty(const std::shared_ptr<ISmartProperty>&) override
    {
        return std::make_shared<SmartProperty<Colour>>(Colour::Blue);
    }
};

// Builds one entry of a definition history. With hasProfiles false, the data is stored under plain
// keys that do not depend on the current profile.
std::string Definition(const std::string& formatter, const std::string& serializer, bool hasProfiles = true)
{
    return R"({"providerTypeName":"Halvern.Data.KeystashDataProvider","formatterTypeName":"Halvern.Data.)" + formatter
        + R"(","dataSerializerTypeName":"Halvern.Data.Serialization.)" + serializer + R"(","enableProfileSupport":)"
        + (hasProfiles ? "true}" : "false}");
}

// Stores each property under its own key, whereas the definition below packs them into chunks.
const std::string Json = Definition("DictionaryContainerFormatter", "JsonDataSerializer", false);
const std::string Binary = Definition("StringContainerToDictionaryProviderFormatter", "BinaryDataSerializer");

} // namespace

// The first run writes in the old form. The next ones know both forms and must move the data into
// the new one, under the profile's prefix, leaving nothing behind.
TEST(FormatChange, DataMovesToANewDefinition)
{
    const auto configuration = [](const std::string& history) {
        return R"({"dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","dataContainerDefinitionHistory":[)"
            + history + R"(]}],"profiles":[{"key":"First","uniqueIdentifier":"p1"}],)"
            + R"("internalDataContainer":{"savingMode":2}})";
    };
    const Disk disk;
    {
        DataRun run(disk.preferences, configuration(Json));
        run.Get<int>("a", 1);
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
        // In this form the list names the properties themselves; after the move it names the chunk
        // "chunk_0_0".
        EXPECT_EQ(Preferences::GetText("dict_formatter_meta_0"), "a");
        run.Data().SwitchProfile("First");
    }
    for (int start = 0; start < 2; start++) {
        DataRun run(disk.preferences, configuration(Json + "," + Binary));
        // The first start finds the moved 1 and then clears it. The second start expects 0, which
        // fails if the old data was left behind and moved once more.
        EXPECT_EQ(run.Get<int>("a")->Value(), 1 - start);
        EXPECT_FALSE(Preferences::Has("dict_formatter_meta_0")); // It would come back after the profile was cleared.
        EXPECT_EQ(Preferences::GetText("p1#dict_formatter_meta_0"), start ? "" : "chunk_0_0");
        run.Data().Clear("Local", run.Note());
        EXPECT_EQ(run.TakeAnswers(), "+ ");
    }
}

// The older definition knows no profiles and "Default" has no identifier, so both use keys without
// a prefix. When "Second" finds nothing of its own, it must not take the 900 for old data waiting
// to be moved: it sees 0, and "Default" still has its 900 afterwards.
TEST(FormatChange, AnEmptyProfileLeavesTheDefaultProfileItsData)
{
    const std::string before =
        Definition("StringContainerToDictionaryProviderFormatter", "BinaryDataSerializer", false);
    DataRun run({},
        R"({"dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","dataContainerDefinitionHistory":[)" + before
            + "," + Binary + R"(]}],"profiles":[{"key":"Default"},{"key":"Second","uniqueIdentifier":"p1"}]})");
    run.Get<int>("coins", 900);
    for (const auto& [profile, coins] : {std::pair{"Second", 0}, {"Default", 900}}) {
        run.Data().SwitchProfile(profile);
        run.world.RunFrames(3);
        EXPECT_EQ(run.Get<int>("coins")->Value(), coins) << profile;
    }
}

// An old definition whose formatter no longer exists is reported, but the start goes on with the
// newest definition.
TEST(FormatChange, ARetiredFormatterOfAnOldDefinitionIsPassedOver)
{
    DataRun run({},
        R"({"dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","dataContainerDefinitionHistory":[)"
            + Definition("Retired", "JsonDataSerializer") + "," + Binary + "]}]}");
    EXPECT_TRUE(run.world.HasLogged("Invalid formatter type."));
    ASSERT_TRUE(Core::IsInitialized());
    EXPECT_TRUE(run.Data().IsContainerInitialized("Local"));
}

TEST(FormatChange, AnOldConfigurationNamesItsSerializerByTheFormat)
{
    Data::DataConfigNode node;
    // A new node already has the current version, so there is nothing to upgrade.
    EXPECT_FALSE(node.UpgradeVersion());
    node.version = 1;
    Data::DataContainerDefinition& definition = node.dataContainers.front().dataContainerDefinitionHistory.front();
    // Old configurations state the format as an enumeration value; the upgrade turns it into the
    // full type name of the serializer.
    definition.serializationFormat = Data::SerializationFormat::Json;
    EXPECT_TRUE(node.UpgradeVersion());
    EXPECT_EQ(node.version, 2);
    EXPECT_EQ(definition.dataSerializerTypeName, "Halvern.Data.Serialization.JsonDataSerializer");
}

// Each case continues with what the case before it has saved, so their order matters. The chain of
// converters is applied as a whole or not at all, and converters that were already applied are not
// run again.
TEST(FormatChange, ConvertersBringValuesToTheNewestFormat)
{
    const Disk disk;
    Engine::Types ownTypes;
    ownTypes.Add<TextToNumber>("Tests.TextToNumber").Base<Data::ISmartPropertyConverter>();
    ownTypes.Add<Twice>("Tests.Twice").Base<Data::ISmartPropertyConverter>();
    ownTypes.Add<ToColour>("Tests.ToColour").Base<Data::ISmartPropertyConverter>();
    struct Case {
        std::string converters;
        int expected; // 0: still a text.
    };
    {
        DataRun run(disk.preferences);
        run.Get<std::string>("count", "2");
        run.Get<std::string>("word", "two");
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
    }
    // With an unknown converter, or one whose result cannot be saved, "2" stays a text.
    // TextToNumber then makes it 2, and adding Twice makes it 4. The repeated last case stays at
    // 4; running the chain again would give 8.
    for (const auto& [converters, expected] :
        {Case{R"("Tests.TextToNumber","Tests.Missing")", 0}, {R"("Tests.ToColour")", 0}, {R"("Tests.TextToNumber")", 2},
            {R"("Tests.TextToNumber","Tests.Twice")", 4}, {R"("Tests.TextToNumber","Tests.Twice")", 4}}) {
        DataRun run(disk.preferences,
            R"({"dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","dataContainerDefinitionHistory":[)"
                + Binary + R"(],"propertiesDefinitions":[{"key":"count","converters":[)" + converters
                + R"(]},{"key":"word","converters":["Tests.TextToNumber"]}]}]})");
        run.world.ExpectProblem("will not be updated");
        EXPECT_EQ(run.Get<std::string>("word")->Value(), "two"); // It cannot be converted.
        if (expected == 0)
            EXPECT_EQ(run.Get<std::string>("count")->Value(), "2");
        else
            EXPECT_EQ(run.Get<int>("count")->Value(), expected);
        run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
        EXPECT_EQ(run.TakeAnswers(), "+ ");
    }
}

// A property can be requested before its container has loaded and starts with its default. Loading
// then fills the same object, so pointers handed out earlier remain usable.
TEST(FormatChange, AContainerThatLoadsLateFillsWhatWasAskedFor)
{
    const Disk disk;
    {
        DataRun run(disk.preferences);
        run.Get<std::string>("changed", "text");
        run.Get<int>("same", 1);
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
    }
    DataRun run(disk.preferences,
        R"({"dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","initializeAutomatically":false,
        "dataContainerDefinitionHistory":[)"
            + Binary + "]}]}");
    run.world.ExpectProblem("before it is initialized");
    run.world.ExpectProblem("property 'changed' is of type 'Text'");
    const auto changed = run.Get<int>("changed", 5);
    const auto same = run.Get<int>("same", 5);
    run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
    run.Data().InitializeDataContainer("Local", run.Note());
    // The container is running by now, so starting it again is answered with cannot_save_data, the
    // third answer below.
    run.Data().InitializeDataContainer("Local", run.Note());
    run.Data().Save("Local", run.Note(), SaveUrgency::Immediate);
    EXPECT_EQ(run.TakeAnswers(), "cannot_save_data + cannot_save_data + ");
    // The stored value is a text and the property was requested as a number, so the default stays.
    EXPECT_EQ(changed->Value(), 5);
    EXPECT_EQ(same->Value(), 1);
}

// Stored data names the types of its values. After a type is renamed, the configuration has to
// lead the former name to the current one.
TEST(FormatChange, TypesAreFoundUnderTheNamesThatTheConfigurationRemembers)
{
    const Disk disk;
    Engine::Types ownTypes;
    ownTypes.AddEnumeration<Colour>("Tests.Colour", {{"Red", Colour::Red}, {"Blue", Colour::Blue}});
    SmartProperty<Colour>::Describe(ownTypes);
    const std::string containers =
        R"("dataContainers":[{"key":"Local","uniqueDataIdentifier":"0","dataContainerDefinitionHistory":[)" + Json
        + "]}]";
    {
        DataRun run(disk.preferences, "{" + containers + "}");
        run.Get<Colour>("colour", Colour::Blue);
        run.Data().Save("Local", {}, SaveUrgency::Immediate);
        std::string text = Preferences::GetText("colour");
        // Makes the stored text look as if it came from a time when the type was called
        // "Tests.Paint". The 12 is the length of "Tests.Colour"; if the name is not found, replace
        // throws and the test fails.
        text.replace(text.find("Tests.Colour"), 12, "Tests.Paint");
        Preferences::SetText("colour", text);
    }
    DataRun run(disk.preferences,
        R"({"formerTypeNameDefinitions":[{"typeName":"Tests.Colour","formerTypeName":"Tests.Paint"}],)" + containers
            + "}");
    // Without a stored value this would be Red, the enumerator with the value 0.
    EXPECT_EQ(run.Get<Colour>("colour")->Value(), Colour::Blue);
}

// The first entry wins. "B" shares the identifier "1" and would write to the same stored keys, and
// the second "A" repeats a container key, so both are left out.
TEST(FormatChange, ContainersThatWouldOverwriteEachOtherAreLeftOut)
{
    DataRun run({}, R"({"dataContainers":[{"key":"A","uniqueDataIdentifier":"1"},
        {"key":"B","uniqueDataIdentifier":"1"},{"key":"A","uniqueDataIdentifier":"2"}]})");
    run.world.ExpectProblem("'A' is left out");
    run.world.ExpectProblem("Invalid formatter type.");
    EXPECT_TRUE(run.Data().HasContainer("A"));
    EXPECT_FALSE(run.Data().HasContainer("B"));
    EXPECT_TRUE(run.world.HasLogged("Found duplicated Data Container keys: A"));
    EXPECT_TRUE(run.world.HasLogged("'B' is left out"));
}
