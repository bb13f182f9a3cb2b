/*
 * Checks that described values survive a trip through the binary serializer and that bytes it
 * cannot accept end in a BinaryFormatException. The fixture first describes the library's types in
 * the shared registry and the test types in an object of its own. One test pins the exact stored
 * output, others read data back into changed classes or from damaged bytes, and the last looks
 * types up by former names. One float property is the small sample, a struct with many kinds of
 * field the large one.
 */
#include "Data/Serialization/BinarySerializer.h"
#include "Core/Describe.h"
#include "Core/Text/TimeText.h"
#include "Data/Describe.h"
#include "Data/PropertyData.h"
#include "Data/Serialization/DataSerializers.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <array>
#include <random>

using namespace Halvern;
using Data::StoredProperties;
using Data::StoredProperty;
using Serialization::BinaryFormatException;
using Serialization::BinarySerializer;

namespace {

// One value is negative and the other does not fit in 16 bits, so neither an ordinal nor a narrow
// number could stand for them.
enum class Size { Small = -2, Big = 70000 };

struct Thing {
    virtual ~Thing() = default;
    std::string name = "thing";
    // May point back at its owner. Such a cycle of shared pointers is not freed by itself, so a
    // test that makes one has to cut it.
    std::shared_ptr<Thing> friendOfIt;
};
struct BigThing : Thing {
    double weight = 1;
};

struct Everything {
    std::vector<int> numbers{0, 255, 256, -1, 40000};
    Halvern::TimeSpan span = std::chrono::minutes(-90);
    std::vector<std::uint8_t> bytes{1, 0, 255};
    std::array<float, 2> pair{0.5f, -0.0f};
    std::map<int, std::vector<std::string>> lists{{7, {"a", ""}}};
    std::uint64_t longest = ~0ull;
    std::int8_t small = -5;
    char16_t letter = u'\u00e4';
    Size size = Size::Big;
    std::optional<bool> answer = true;
    std::optional<int> nothing;
    // The tests point both of these at one object, which shows whether sharing survives or turns
    // into two copies.
    std::shared_ptr<Thing> first;
    std::shared_ptr<Thing> second;
};

struct BinarySerializerTest : testing::Test {
    BinarySerializerTest()
    {
        DescribeCore(Engine::Types::Registry());
        DescribeData(Engine::Types::Registry());
        ownTypes.AddEnumeration<Size>("Tests.Size", {{"Small", Size::Small}, {"Big", Size::Big}});
        ownTypes.Add<Thing>("Tests.Thing").Field("name", &Thing::name).Field("friendOfIt", &Thing::friendOfIt);
        ownTypes.Add<BigThing>("Tests.BigThing").Base<Thing>().Field("weight", &BigThing::weight);
        ownTypes.Add<Everything>("Tests.Everything")
            .Field("numbers", &Everything::numbers)
            .Field("span", &Everything::span)
            .Field("bytes", &Everything::bytes)
            .Field("pair", &Everything::pair)
            .Field("lists", &Everything::lists)
            .Field("longest", &Everything::longest)
            .Field("small", &Everything::small)
            .Field("letter", &Everything::letter)
            .Field("size", &Everything::size)
            .Field("answer", &Everything::answer)
            .Field("nothing", &Everything::nothing)
            .Field("first", &Everything::first)
            .Field("second", &Everything::second);
    }

    TestWorld world;
    Engine::Types ownTypes;
};

StoredProperties Volume()
{
    return {{"masterVolume", {std::make_shared<SmartProperty<float>>(0.5f), 0}}};
}

std::string ToHex(std::string_view bytes)
{
    std::string text;
    // The cast keeps a byte above 0x7f from being formatted as a negative number where char is
    // signed, so 0xff gives the two digits ff.
    for (const char byte : bytes)
        text += fmt::format("{:02x}", static_cast<unsigned char>(byte));
    return text;
}

// Builds the expected hex of one type name: 01, its length, then its characters. The 12 characters
// of "Text, Vantor" give 010c and 24 more digits. From 256 characters on, the length would take
// more than two digits.
std::string ToText(std::string_view entry)
{
    return fmt::format("01{:02x}{}", entry.size(), ToHex(entry));
}

} // namespace

// Players have saves in these forms: a change here loses their data.
TEST_F(BinarySerializerTest, StoredFormsStayAsTheyAre)
{
    const std::string types = "0105" + ToText("Map`2[[Text, Vantor],[Halvern.Data.PropertyData, Data]], Vantor")
        + ToText("Text, Vantor") + ToText("Halvern.Data.PropertyData, Data") + "00"
        + ToText("Halvern.SmartProperty`1[[Float, Vantor]], Core");
    // Compares the whole output, so a new field order, type name or number width fails here even
    // if the new form could be read back.
    EXPECT_EQ(ToHex(BinarySerializer::Serialize(Volume())),
        "01050104526f6f7400010870726f7065727479010b73746f72656456616c7565010776657273696f6e" + types
            + "03000001010102000101"
              "0601010103010c6d6173746572566f6c756d65"
              "02010101030102"
              "02010201040101"
              "060103010301"
              "0000003f"
              "060104010301"
              "00000000");

    const Data::Serialization::JsonDataSerializer json;
    const Data::IDataSerializer& serializer = json;
    EXPECT_EQ(serializer.Serialize(StoredProperty{std::make_shared<SmartProperty<std::string>>("p1"), 0}),
        R"({"property":{"core_InstanceType":"Halvern.SmartProperty`1[[Text, Vantor]], Core","storedValue":"p1"},)"
        R"("version":0})");
}

TEST_F(BinarySerializerTest, EveryKindOfValueComesBack)
{
    Everything value;
    const auto big = std::make_shared<BigThing>();
    big->weight = 2.5;
    big->friendOfIt = big; // Shared by three pointers, one of them its own.
    value.first = value.second = big;
    value.numbers.push_back(-40000);
    value.span *= 2;

    const auto copy = BinarySerializer::Deserialize<Everything>(BinarySerializer::Serialize(value));
    // Cuts the cycle in the original once it is serialized, or the object would keep itself alive.
    big->friendOfIt = nullptr;
    EXPECT_EQ(copy.numbers, value.numbers);
    EXPECT_EQ(copy.bytes, value.bytes);
    EXPECT_EQ(copy.span, value.span);
    EXPECT_EQ(copy.pair, value.pair);
    EXPECT_EQ(copy.lists, value.lists);
    EXPECT_EQ(copy.longest, value.longest);
    EXPECT_EQ(copy.small, value.small);
    EXPECT_EQ(copy.letter, value.letter);
    EXPECT_EQ(copy.size, value.size);
    EXPECT_EQ(copy.answer, value.answer);
    EXPECT_EQ(copy.nothing, value.nothing);
    ASSERT_TRUE(copy.first);
    // Compares addresses, not contents: both fields must lead to the same new object.
    EXPECT_EQ(copy.first, copy.second);
    // exchange hands over the copy's pointer to itself for the comparison and clears it in the
    // same step, which cuts the second cycle. The cast after it throws if only a plain Thing came
    // back.
    EXPECT_EQ(std::exchange(copy.first->friendOfIt, nullptr), copy.first);
    EXPECT_EQ(dynamic_cast<BigThing&>(*copy.first).weight, 2.5);
}

TEST_F(BinarySerializerTest, ClassesMayChangeBetweenSaves)
{
    struct Before {
        std::string gone = "gone";
        std::string oldName = "kept";
        int same = 7;
    };
    struct After {
        // Has no counterpart in the saved data, so its initial 3 must survive reading.
        int added = 3;
        std::string newName;
        int same = 0;
    };
    Engine::Types types;
    types.Add<Before>("Tests.Before").Field("oldName", &Before::oldName).Field("same", &Before::same);
    types.Add<After>("Tests.After")
        .FormerlyKnownAs("Tests.Former")
        .Field("added", &After::added)
        .Field("newName", &After::newName, Engine::FormerName("oldName"))
        .Field("same", &After::same);
    std::string bytes = BinarySerializer::Serialize(Before());
    // Passes the bytes off as a save of the former type. Both names have 12 characters, so a
    // stored length still fits, as it does for Float and Waves further down.
    bytes.replace(bytes.find("Tests.Before"), 12, "Tests.Former");
    const auto after = BinarySerializer::Deserialize<After>(bytes);
    EXPECT_EQ(after.added, 3);
    EXPECT_EQ(after.newName, "kept");
    EXPECT_EQ(after.same, 7);

    // A type that is gone for good is named, with the property that holds it.
    std::string stored = BinarySerializer::Serialize(Volume());
    stored.replace(stored.find("Float"), 5, "Waves");
    try {
        BinarySerializer::Deserialize<StoredProperties>(stored);
        ADD_FAILURE();
    } catch (const BinaryFormatException& problem) {
        EXPECT_TRUE(std::string_view(problem.what())
                .ends_with("The type was 'Halvern.SmartProperty`1[[Waves, Vantor]], Core'. It belongs to "
                           "'masterVolume'."))
            << problem.what();
    }
}

TEST_F(BinarySerializerTest, DamagedBytesAreRefusedAndNeverCrash)
{
    Everything value;
    value.first = value.second = std::make_shared<BigThing>();
    // Tells whether the bytes were accepted. Only BinaryFormatException counts as a refusal;
    // another exception escapes and fails the test. The second argument just carries the type to
    // read.
    const auto read = [](const std::string& bytes, auto type) {
        try {
            BinarySerializer::Deserialize<decltype(type)>(bytes);
            return true;
        } catch (const BinaryFormatException&) {
            return false;
        }
    };
    std::mt19937 random(1);
    const auto damage = [&](const std::string& whole, auto type) {
        EXPECT_TRUE(read(whole, type));
        EXPECT_FALSE(read(whole + '\0', type));
        for (std::size_t length = 0; length < whole.size(); length++)
            EXPECT_FALSE(read(whole.substr(0, length), type)) << length;
        int refused = 0;
        for (std::size_t place = 0; place < whole.size(); place++) {
            // No change is zero, as the random one lies between 1 and 255, so the XOR alters the
            // byte each time: 0x05 becomes 0x04, 0x85, 0xfa and a random fourth.
            for (const int change : {1, 0x80, 0xff, static_cast<int>(random() % 255 + 1)}) {
                std::string changed = whole;
                changed[place] = static_cast<char>(changed[place] ^ change);
                refused += !read(changed, type); // Some only hold another value.
            }
        }
        // Four changes are tried at each place, so more than a quarter must be refused: with 100
        // bytes, at least 101 of 400.
        EXPECT_GT(refused, static_cast<int>(whole.size()));
        for (int round = 0; round < 3000; round++) {
            std::string changed = whole;
            for (int i = 0; i < 4; i++)
                changed[random() % changed.size()] = static_cast<char>(random());
            // The result is ignored, since the changed bytes may still form valid data; what
            // counts is that no other exception or crash comes out.
            read(changed, type);
        }
    };
    const Data::Serialization::JsonDataSerializer json;
    const Data::IDataSerializer& serializer = json;
    const std::string text = serializer.Serialize(Volume().begin()->second);
    for (std::size_t length = 1; length < text.size(); length++)
        EXPECT_ANY_THROW(serializer.Deserialize<StoredProperty>(text.substr(0, length))) << length;
    damage(BinarySerializer::Serialize(Volume()), StoredProperties());
    damage(BinarySerializer::Serialize(value), Everything());
    world.TakeProblems();
}

TEST(BinarySerializer, SavedTypesAnswerToTheirFormerNames)
{
    TestWorld world;
    DescribeCore(Engine::Types::Registry());
    DescribeData(Engine::Types::Registry());
    // Only the first pair names its type; the second entry converts to it. That entry's former
    // name has a part after a comma, which the current one lacks.
    for (const auto& [former, current] : {std::pair{"Halvern.Data.Data", "Halvern.Data.DataService"},
             {"Halvern.Data.PropertyData, Game", "Halvern.Data.PropertyData"}}) {
        const Engine::Type* type = Engine::Types::Registry().FindIncludingFormerNames(former);
        ASSERT_TRUE(type) << former;
        EXPECT_EQ(type->FullName(), current);
    }
}
