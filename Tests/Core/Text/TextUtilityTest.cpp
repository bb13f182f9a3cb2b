/*
 * Checks the text helpers against fixed results: letter case, writing direction, cutting, digests
 * and short ids. The ids count like numbers whose digits run from 0 to 9, then A to Z, then a to
 * z.
 */
#include "Core/Text/TextUtility.h"
#include "Core/Text/CryptographyUtility.h"
#include "Core/Text/SimpleGuid.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern::Utility;

TEST(TextUtility, ConvertsLetterCase)
{
    struct Case {
        TextCaseFormat format;
        std::string text;
        std::string result;
        std::string language;
    };
    using enum TextCaseFormat;
    // Rows without a language use the general rules; "tr" and "tr-TR" both switch to the dotted
    // and dotless Turkish i. Upper case may lengthen a text, as ß becomes SS.
    for (const auto& [format, text, result, language] : {
             Case{Raw, " aB ", " aB "},
             {UpperCase, "straße i", "STRASSE I"},
             {UpperCase, "i", "İ", "tr"},
             {LowerCase, "ÉCOLE I", "école i"},
             {LowerCase, "I", "ı", "tr-TR"},
             {SentenceCase, " hello WORLD. this IS it ", "Hello world. This is it"},
             {SentenceCase, "one.  .two", "One..Two"},
             {SentenceCase, "end.", "End."},
             {SentenceCase, "   ", ""},
             {TitleCase, "hELLO wORLD", "Hello World"},
         })
        EXPECT_EQ(TextUtility::ToCase(text, format, language), result) << text;
    EXPECT_THROW(TextUtility::ToCase("x", static_cast<TextCaseFormat>(9)), std::out_of_range);
}

TEST(TextUtility, KnowsTheDirection)
{
    // The last text encodes a lone surrogate, which is not valid UTF-8 and must simply count as
    // not right-to-left.
    for (const char* text : {"", "abc 123", "中文", "a\xF0\x9F\x98\x80", "\xED\xA0\x80"})
        EXPECT_FALSE(TextUtility::IsAnyCharacterRightToLeft(text)) << text;
    for (const char* text : {"abc א", "مرحبا", "\xF0\x90\xA4\x80"})
        EXPECT_TRUE(TextUtility::IsAnyCharacterRightToLeft(text)) << text;
    EXPECT_FALSE(TextUtility::IsCharacterRAndAlCat("aא", 0));
    EXPECT_TRUE(TextUtility::IsCharacterRAndAlCat("aא", 1));
    // An index past the end gives false instead of failing.
    EXPECT_FALSE(TextUtility::IsCharacterRAndAlCat("aא", 9));
}

TEST(TextUtility, CutsBetweenCharacters)
{
    EXPECT_EQ(TextUtility::Truncate("abcdef", 3), "abc");
    EXPECT_EQ(TextUtility::Truncate("abc", 3), "abc");
    // With a limit of 2, é takes one unit and the single unit left cannot hold the face, so it is
    // dropped whole.
    EXPECT_EQ(TextUtility::Truncate("é\xF0\x9F\x98\x80x", 2), "é"); // The face takes two units.
    EXPECT_EQ(TextUtility::Truncate("é\xF0\x9F\x98\x80x", 3), "é\xF0\x9F\x98\x80");
    EXPECT_EQ(TextUtility::RemoveWhitespaces(" a\tb\u00A0\nc "), "abc");
}

TEST(CryptographyUtility, GivesTheDigest)
{
    EXPECT_EQ(CryptographyUtility::MD5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(CryptographyUtility::MD5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
}

TEST(SimpleGuid, CountsThroughItsAlphabet)
{
    // In "0z" the z wraps to 0 and carries, giving "10"; in "z" the carry has nowhere to go, so
    // the id grows to "00". A character outside the alphabet, like the dash, becomes 0.
    for (const auto& [guid, next] :
        {std::pair{"", "0"}, {"9", "A"}, {"Z", "a"}, {"z", "00"}, {"0z", "10"}, {"a-", "a0"}})
        EXPECT_EQ(SimpleGuid::NextGuid(guid), next) << guid;
    EXPECT_EQ(SimpleGuid::NextGuid("zz", 3), "000");
    // The carry would need a third character, more than the limit allows.
    EXPECT_THROW(SimpleGuid::NextGuid("zz", 2), std::length_error);
    // An id shorter than the wanted length is not counted on from; the first id of that length is
    // given.
    EXPECT_EQ(SimpleGuid::NextGuidOfLength("5", 3), "000");
    EXPECT_EQ(SimpleGuid::NextGuidOfLength("005", 3), "006");
    EXPECT_THROW(SimpleGuid::NextGuidOfLength("zzz", 3), std::length_error);
    EXPECT_EQ(SimpleGuid::FirstGuid(0), "");

    const std::string guid = SimpleGuid::NewGuid(40);
    EXPECT_EQ(guid.size(), 40u);
    EXPECT_EQ(guid.find_first_not_of(SimpleGuid::Chars), std::string::npos);
    EXPECT_NE(guid, SimpleGuid::NewGuid(40));
}
