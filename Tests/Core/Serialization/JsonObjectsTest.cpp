/*
 * Sends described C++ objects through Json and back, comparing the exact text, the members read
 * and the messages logged. The marks given to the type registry in the fixture decide which
 * members are written, under which name and in which form. The first three tests work on Record,
 * whose defaults show whether reading has touched a member. The last test covers the texts for
 * times and spans.
 */
#include "Core/Describe.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Serialization/JsonPayload.h"
#include "Core/Text/TimeText.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <map>
#include <optional>

using namespace Halvern;

namespace {

enum class Colour { Red, Blue = 5 };
enum class Size : std::uint8_t { Small, Large };

struct Shape {
    virtual ~Shape() = default;
    virtual float Area() const = 0;
};
// isRead is not registered as a field, so a true after reading can only come from the call of
// OnDeserialization.
struct Circle : Shape, IDeserializationCallback {
    float radius = 1;
    bool isRead = false;
    void OnDeserialization() override { isRead = true; }
    float Area() const override { return 3 * radius * radius; }
};

struct Base {
    int inherited = 1;
};
struct Record : Base {
    bool flag = true;
    std::int8_t tiny = -1;
    std::uint64_t huge = 1;
    float number = 0.5f;
    double precise = 0.1;
    char16_t letter = u'A';
    std::string text = "x";
    Colour colour = Colour::Blue;
    Colour named = Colour::Blue;
    Size size = Size::Large;
    int quoted = 7;
    int renamed = 8;
    int hidden = 9;
    int running = 10;
    int kept = 11;
    TimePoint time{};
    TimeSpan span{};
    std::optional<int> maybe;
    std::vector<std::vector<int>> grid;
    std::array<float, 2> pair{};
    std::map<std::string, int> prices;
    std::map<Colour, std::vector<Base>> groups;
    std::shared_ptr<Shape> shape;
    std::vector<std::shared_ptr<Shape>> shapes;
    std::shared_ptr<ISmartProperty> property;
    Base marked;
};

// Writes left as the key and right as the value, but reads them the other way round, so {"a":"b"}
// gives left "b" and right "a". That crossing proves that these two methods ran, since no fields
// are registered for the type.
struct Swapped : ICustomJsonSerialization {
    std::string left, right;
    std::shared_ptr<PropertyTree> Serialize() const override
    {
        auto tree = std::make_shared<PropertyTree>();
        tree->AddProperty(left, right);
        return tree;
    }
    void Deserialize(const PropertyTree& tree) override
    {
        for (const auto& [key, property] : tree.Properties())
            left = property->Value(), right = key;
    }
};

struct JsonObjects : testing::Test {
    JsonObjects()
    {
        Engine::Types& types = Engine::Types::Registry();
        DescribeCore(types);
        // Must stand before the types below, since it names the module they belong to. The name
        // shows up behind the comma in "Json.Circle, Tests", while SmartProperty is written with
        // Core.
        types.SetModule("Tests");
        types.AddEnumeration<Colour>("Json.Colour", {{"Red", Colour::Red}, {"Blue", Colour::Blue}});
        types.AddEnumeration<Size>("Json.Size", {{"Small", Size::Small}, {"Large", Size::Large}});
        types.Add<Shape>("Json.Shape");
        types.Add<Circle>("Json.Circle")
            .Base<Shape>()
            .Base<IDeserializationCallback>()
            .Field("radius", &Circle::radius);
        types.Add<Swapped>("Json.Swapped").Base<ICustomJsonSerialization>();
        types.Add<Base>("Json.Base").Field("inherited", &Base::inherited);
        // The order of the calls is the order in the text, but the members of the base come last.
        // hidden and running are left out by their marks; kept has the same NotAuthored as running
        // and is written because SerializeToJson is added.
        types.Add<Record>("Json.Record")
            .Base<Base>()
            .Field("flag", &Record::flag)
            .Field("tiny", &Record::tiny)
            .Field("huge", &Record::huge)
            .Field("number", &Record::number)
            .Field("precise", &Record::precise)
            .Field("letter", &Record::letter)
            .Field("text", &Record::text)
            .Field("colour", &Record::colour)
            .Field("named", &Record::named, SerializeToJsonAsString())
            .Field("size", &Record::size)
            .Field("quoted", &Record::quoted, SerializeToJsonAsString())
            .Field("renamed", &Record::renamed, SerializeToJsonAs("alias"))
            .Field("hidden", &Record::hidden, DontSerializeToJson())
            .Field("running", &Record::running, Engine::NotAuthored())
            .Field("kept", &Record::kept, Engine::NotAuthored(), SerializeToJson())
            .Field("time", &Record::time)
            .Field("span", &Record::span)
            .Field("maybe", &Record::maybe)
            .Field("grid", &Record::grid)
            .Field("pair", &Record::pair)
            .Field("prices", &Record::prices)
            .Field("groups", &Record::groups)
            .Field("shape", &Record::shape)
            .Field("shapes", &Record::shapes)
            .Field("property", &Record::property)
            .Field("marked", &Record::marked, EncodeInstanceTypeToJson());
    }

    TestWorld world;
};

} // namespace

TEST_F(JsonObjects, WritesEveryMemberAndReadsItBack)
{
    using namespace std::chrono;
    Record record;
    // A double can't hold 2^64 - 1 and would round it to 18446744073709551616, so the expected
    // digits show that the number does not pass through one.
    record.huge = std::numeric_limits<std::uint64_t>::max();
    record.text = "null";
    record.time = sys_days(year(2024) / 3 / 5) + 7h + 8min + 9s;
    record.span = days(1) + 2h;
    record.maybe = 3;
    record.grid = {{1, 2, 3}, {}};
    // JSON has no number for infinity, so it travels as the string "Infinity".
    record.pair = {0.1f, std::numeric_limits<float>::infinity()};
    record.prices = {{"a \"car\"", 5}};
    // As a key Blue is written by name, although the field colour writes the same value as 5. The
    // inner {2} and {3} are Bases with their inherited set.
    record.groups = {{Colour::Blue, {{2}, {3}}}};
    record.shape = std::make_shared<Circle>();
    record.shapes.push_back(std::make_shared<Circle>());
    record.shapes.push_back(nullptr);
    record.property = std::make_shared<SmartProperty<float>>(0.5f);

    const std::string text = Json::SerializeToString(record);
    EXPECT_EQ(text,
        R"({"flag":true,"tiny":-1,"huge":18446744073709551615,"number":0.5,"precise":0.1,"letter":65,"text":"null",)"
        R"("colour":5,"named":"Blue","size":1,"quoted":"7","alias":8,"kept":11,"time":"2024-03-05T07:08:09","span":"1.02:00:00",)"
        R"("maybe":3,"grid":[[1,2,3],[]],"pair":[0.1,"Infinity"],"prices":{"a \"car\"":5},"groups":{"Blue":[{"inherited":2},{"inherited":3}]},)"
        R"("shape":{"core_InstanceType":"Json.Circle, Tests","radius":1},"shapes":[{"core_InstanceType":"Json.Circle, Tests","radius":1},null],)"
        R"("property":{"core_InstanceType":"Halvern.SmartProperty`1[[Float, Vantor]], Core","storedValue":0.5},)"
        R"("marked":{"core_InstanceType":"Json.Base, Tests","inherited":1},"inherited":1})");

    const auto copy = Json::DeserializeFromString<Record>(text);
    ASSERT_TRUE(copy);
    EXPECT_EQ(Json::SerializeToString(*copy), text);
    EXPECT_TRUE(dynamic_cast<Circle&>(*copy->shape).isRead);
    EXPECT_TRUE(world.log.empty());
}

TEST_F(JsonObjects, ReadsWhatIsThereAndKeepsTheRest)
{
    // unknown has no member and is passed over without a message. named takes the number 0
    // although it is written by name, renamed answers to its own name although it is written as
    // alias, and number drops the blanks and the thousands comma of " 1,000.5 ".
    const auto record = Json::DeserializeFromString<Record>(
        R"({"unknown":1,"text":null,"colour":"Red","named":0,"renamed":"12","hidden":1,"letter":"é","number":" 1,000.5 ","flag":"TRUE","inherited":4})");
    // By default a null leaves the string alone; the last line of the test asks for the other
    // treatment and gets the word "null".
    EXPECT_EQ(record->text, "x");
    EXPECT_EQ(record->colour, Colour::Red);
    EXPECT_EQ(record->named, Colour::Red);
    EXPECT_EQ(record->renamed, 12);
    // DontSerializeToJson also holds for reading, so the 1 in the text is ignored.
    EXPECT_EQ(record->hidden, 9);
    EXPECT_EQ(record->letter, u'é');
    EXPECT_EQ(record->number, 1000.5f);
    EXPECT_TRUE(record->flag);
    EXPECT_EQ(record->inherited, 4);
    EXPECT_EQ(record->precise, 0.1);
    EXPECT_TRUE(world.log.empty());
    EXPECT_EQ(Json::DeserializeFromString<Record>(R"({"text":null})", StringNullTreatment::NullToString)->text, "null");
}

// A value that does not fit spoils its own member and not the whole object. The numbers fall to 0,
// as quoted does from its default 7, while colour and text keep what they had.
TEST_F(JsonObjects, LogsWhatDoesNotFit)
{
    const auto record = Json::DeserializeFromString<Record>(
        R"({"quoted":"abc","tiny":128,"colour":"Green","prices":5,"pair":[1],"text":{},"grid":[7,[1]],"time":"soon",)"
        R"("shape":{"core_InstanceType":"Json.Base","radius":2},"shapes":[{"core_InstanceType":"Json.Triangle"}]})");
    EXPECT_EQ(record->quoted, 0);
    // 128 is one more than an int8 can hold; it becomes 0 and does not wrap to -128.
    EXPECT_EQ(record->tiny, 0);
    EXPECT_EQ(record->colour, Colour::Blue);
    EXPECT_EQ(record->text, "x");
    // The 7 is no list, but an empty one keeps its place, so [1] stays at index 1.
    EXPECT_EQ(record->grid, (std::vector<std::vector<int>>{{}, {1}}));
    EXPECT_FALSE(record->shape);
    // at() would throw if the entry had been dropped: an unknown type leaves a null in its place.
    EXPECT_FALSE(record->shapes.at(0));
    EXPECT_TRUE(world.HasLogged("Can't parse and match type for field: quoted with value 'abc'"));
    EXPECT_TRUE(world.HasLogged("'Json.Triangle' of 'array[0]' is unknown"));
    // The exact count also covers members that no line above looks at, such as prices, pair and
    // time.
    EXPECT_EQ(world.TakeLog().size(), 12u);
    EXPECT_FALSE(Json::DeserializeFromString<Record>(""));
    EXPECT_TRUE(world.HasLogged("Can't deserialize as object"));
}

TEST_F(JsonObjects, RefusesNumbersThatAreTooLargeOrHaveTwoSigns)
{
    // 1e39 lies beyond the largest float, about 3.4e38, and "+-5" has two signs; both become 0 and
    // account for the two problems counted below, while a single plus is accepted.
    EXPECT_EQ(*Json::DeserializeFromString<std::vector<float>>(R"([1e39,"+-5","+5"])"), (std::vector<float>{0, 0, 5}));
    // An object read as a list gives its values in order. The key "7" is not taken as an index.
    EXPECT_EQ(*Json::DeserializeFromString<std::vector<int>>(R"({"a":1,"7":2})"), (std::vector{1, 2}));
    EXPECT_EQ(world.TakeProblems().size(), 2u);
}

TEST_F(JsonObjects, LetsAClassWriteItself)
{
    Swapped value;
    value.left = "a";
    value.right = "b";
    EXPECT_EQ(Json::SerializeToString(value), R"({"a":"b"})");
    EXPECT_EQ(Json::DeserializeFromString<Swapped>(R"({"a":"b"})")->left, "b");

    const std::string list = R"([1,{"a":[2]}])";
    EXPECT_EQ(Json::SerializeToString(*Json::DeserializeFromString<PropertyTree>(list)), list);
}

TEST_F(JsonObjects, TravelInARequestAndAreReadWithoutAClass)
{
    const Web::WebRequestPayload sent = Web::JsonPayload::CreatePostFromObject(std::map<std::string, Base>{{"a", {}}});
    EXPECT_EQ(sent.contentType, "application/json");
    EXPECT_EQ(sent.payload, R"({"a":{"inherited":1}})");
    EXPECT_EQ(Json::DeserializeFromString<PropertyTree>(sent.payload)->GetProperty("a/inherited")->Value(), "1");
}

TEST_F(JsonObjects, ReadsAndWritesTimes)
{
    using namespace std::chrono;
    // Texts without a zone count as UTC, and 13:00 at +01:00 is the same noon.
    const TimePoint noon = sys_days(year(1) / 1 / 1) + 12h;
    for (const char* text : {"0001-01-01T12:00:00", "0001-01-01 12:00", "01/01/0001 12:00:00",
             "0001-01-01T13:00:00.0+01:00", "0001-01-01T12:00:00Z"}) {
        TimePoint time;
        EXPECT_TRUE(ReadTime(text, time)) << text;
        EXPECT_EQ(time, noon) << text;
    }
    for (const char* text : {"0001-01-01T00:00:00", "1969-12-31T23:59:59", "9999-12-31T23:59:59"}) {
        TimePoint time;
        EXPECT_TRUE(ReadTime(text, time));
        EXPECT_EQ(ToText(time), text);
    }
    for (const char* text : {"", "2024-13-01", "2024-01-01T25:00", "2024-01-01x", "2024"}) {
        TimePoint time;
        EXPECT_FALSE(ReadTime(text, time)) << text;
    }
    // A fraction is written with seven digits and left out when it is zero, so 4500ms gives
    // 04.5000000. The largest span is 2^63 - 1 steps of 100 nanoseconds, or 922337203685.4775807
    // seconds.
    for (const auto& [text, span] :
        {std::pair<const char*, TimeSpan>{"1.02:03:04.5000000", days(1) + 2h + 3min + 4500ms}, {"-00:00:01", -1s},
            {"3.00:00:00", days(3)}, {"10675199.02:48:05.4775807", TimeSpan::max()}}) {
        TimeSpan read{};
        EXPECT_TRUE(ReadSpan(text, read)) << text;
        EXPECT_EQ(read, span);
        EXPECT_EQ(ToText(span), text);
    }
    TimeSpan span;
    EXPECT_TRUE(ReadSpan("3", span));
    for (const char* text : {"3x", "", "-", "--9999999"})
        EXPECT_FALSE(ReadSpan(text, span)) << text;
    // About half a second past the largest span: refused, not wrapped round.
    EXPECT_FALSE(ReadSpan("10675199.02:48:06", span));
}
