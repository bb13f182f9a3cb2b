/*
 * Checks the layer below the objects: JSON text becomes a PropertyTree and is written again, with
 * no described class involved. Again goes both ways in one step, and ErrorOf turns a refusal into
 * its message, so an empty result means that the text was accepted. The last two tests look at the
 * escaping and the layout alone.
 */
#include "Core/Serialization/Json.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

namespace {

std::string Again(std::string_view text)
{
    return Json::GetJsonFromPropertyTree(*Json::GetPropertyTreeFromJson(text));
}

std::string ErrorOf(std::string_view text)
{
    try {
        Json::GetPropertyTreeFromJson(text);
    } catch (const InvalidJsonFormatException& exception) {
        return exception.what();
    }
    return "";
}

constexpr const char* Sample =
    R"({"text":"a\"b\\c\u2028é/","number":-0.50E-3,"yes":true,"none":null,"5":"5","list":[1,"2",[],{"x":[{}]}]})";

} // namespace

TEST(JsonText, ComesBackAsItWas)
{
    TestWorld world;
    for (std::string_view text : {Sample, "{}", "[]", "[1,2]", R"({"":{"a/b":{"c":1}},"a":{"b":{}}})"})
        EXPECT_EQ(Again(text), text);
    EXPECT_EQ(Again("\xEF\xBB\xBF { \"a\" : [ 1 , 2 ] } rest"), R"({"a":[1,2]})");
    // Plain values are written before objects and lists, so 3 moves ahead of {"a":2}. The samples
    // above already have that order.
    EXPECT_EQ(Again(R"([1,{"a":2},3])"), R"([1,3,{"a":2}])");
    EXPECT_EQ(Again(""), "{}");
    EXPECT_TRUE(world.log.empty());
}

TEST(JsonText, ReadsOneLevelOfALongerText)
{
    const std::string text = R"({"a":["]\"]",2],"b":1} rest)";
    struct Case {
        std::size_t start, end;
        const char* json;
    };
    // end is the index of the closing bracket: 21 for the whole object, 14 for the list entered
    // just behind its [ at 5. The brackets inside the string must not count, and a start beyond
    // the text comes back unchanged as end.
    for (const auto& [start, expectedEnd, json] :
        {Case{0, 21, R"({"b":1,"a":["]\"]",2]})"}, {6, 14, R"(["]\"]",2])"}, {99, 99, "{}"}}) {
        std::size_t end = 0;
        EXPECT_EQ(Json::GetJsonFromPropertyTree(*Json::ParseJsonToPropertyTree(text, start, end)), json);
        EXPECT_EQ(end, expectedEnd);
    }
}

TEST(JsonText, RefusesWhatIsNotWhole)
{
    TestWorld world;
    world.ExpectProblem("is not a proper unescaped value");
    const std::string_view sample = Sample;
    for (std::size_t length = 1; length < sample.size(); length++)
        EXPECT_NE(ErrorOf(sample.substr(0, length)), "") << length;
    EXPECT_NE(ErrorOf(std::string(100'000, '[')), "");
    EXPECT_NE(ErrorOf("5"), "");

    EXPECT_EQ(ErrorOf(R"({a:1})"),
        "JSON error at '1' '{a:1}': Read a 'a' character, but because currently not parsing neither key, nor value, "
        "this is not allowed.");
    EXPECT_TRUE(ErrorOf(R"({"a" "b"})").ends_with("a \":\" is missing"));
    EXPECT_NE(ErrorOf("{é:1}").find("Read a 'é' character"), std::string::npos);
    EXPECT_EQ(ErrorOf(R"({:1})"), "JSON error at '1' '{:1}': Read a ':' character, but there is no key before it.");
    EXPECT_EQ(ErrorOf(R"(["\q"])"), "The incoming character 'q' (113) is not a valid escaped character!");
    // 233 is the code point of é, not one of its two bytes in UTF-8.
    EXPECT_EQ(ErrorOf(R"(["\é"])"), "The incoming character 'é' (233) is not a valid escaped character!");
    EXPECT_EQ(ErrorOf(R"(["\u12G4"])"), "The incoming unicode sequence '0x12G4' can not be parsed to an integer!");
}

TEST(JsonText, ForgivesBareWordsAndDoubledNames)
{
    TestWorld world;
    world.ExpectProblem("same key 'b'");
    // The first b stays and the second is dropped with a message.
    EXPECT_EQ(Again(R"({"a":yes,"b":1,"b":{}})"), R"({"a":"yes","b":1})");
    EXPECT_EQ(world.log.size(), 2u);
    EXPECT_TRUE(world.HasLogged("The value yes is not a proper unescaped value in JSON."));
}

TEST(JsonText, EscapesWhatCannotBeSeen)
{
    // \xFF is no valid UTF-8 and becomes the replacement character, itself escaped; ä and 😀 can be
    // seen and stay.
    EXPECT_EQ(Json::Escape("\b\t\n\f\r\"\\/\x01\x7F ä\u00AD\u2028\uFEFF😀\xFF"),
        R"(\b\t\n\f\r\"\\/\u0001\u007f ä\u00ad\u2028\ufeff😀\ufffd)");
}

TEST(JsonText, PrettyPrints)
{
    EXPECT_EQ(Json::PrettyPrintJson(R"({"a,\":":[1,2],"b":{}})"),
        "{\n\t\"a,\\\":\": [\n\t\t1,\n\t\t2\n\t],\n\t\"b\": {\n\t\t\n\t}\n}");
}
