/*
 * Checks how text is broken into lines and placed as glyphs, and where a caret stands in the
 * finished block. TextLayout works in two steps: Break() cuts the text into lines for a width, and
 * Place() turns these lines into glyphs. Most widths are measured with the same layout code by
 * WidthOf() instead of being written down, so the tests say which words fit and do not depend on
 * the sizes of the font. Every test makes a TestWorld before it measures anything.
 */
#include "Engine/Canvas/Text/TextBlock.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Engine;

namespace {

// Not rich, so tags count as ordinary characters.
const TextFormat Plain{.fontSize = 20, .isRich = false};

std::size_t LinesOf(const char* text, float width)
{
    return TextLayout(text, Plain).Break(width).size();
}

// Breaks at no width, so for a text without line ends this is the width of its one line.
float WidthOf(std::string_view text, const TextFormat& format = Plain)
{
    return TextLayout::SizeOf(TextLayout(text, format).Break(TextLayout::Endless)).x;
}

} // namespace

TEST(TextLayout, BreaksWhereTheLanguageDoes)
{
    struct Case {
        const char* text;
        float width;
        std::size_t lines;
    };
    TestWorld world;
    // An empty text still has one line, "\r\n" counts as one line end, and spaces at the end of a
    // line take no room. A word that is too wide is cut, here "Unbreakable" into three, and even a
    // no-break space gives way when nothing else helps. The Chinese text fits two characters of 20
    // into 41, so eight make four lines. The last case needs three lines because "sors-le" is not
    // parted at its hyphen.
    for (const auto& [text, width, lines] : {Case{"", 100, 1}, {"One two three", 1000, 1}, {"One\n\r\n\ntwo", 1000, 4},
             {"One two three", WidthOf("One two") + 1, 2}, {"One two   ", WidthOf("One two") + 1, 1},
             {"Unbreakable", 50, 3}, {"城镇城镇城镇城镇", 41, 4}, {"สวัสดีเมือง", WidthOf("สวัสดีเมือง") - 1, 2},
             {"a\u00A0b", WidthOf("a\u00A0b") - 1, 2}, {"Et sors-le vite", WidthOf("Et sors-") + 1, 3}})
        EXPECT_EQ(LinesOf(text, width), lines) << text;
}

TEST(TextLayout, EveryScriptHasItsGlyphs)
{
    TestWorld world;
    for (const char* text : {"Łódź Ñandú İstanbul Ðộng", "Привет", "مرحبا", "שלום", "สวัสดี", "नमस्ते", "你好城鎮",
             "こんにちは町", "안녕하세요", "€ £ “x”\t…"}) {
        const TextLayout layout(text, Plain);
        const auto glyphs = layout.Place(layout.Break(TextLayout::Endless), 0, 0);
        EXPECT_FALSE(glyphs.empty());
        // Index 0 is the glyph that a font shows for characters it lacks.
        EXPECT_TRUE(std::ranges::none_of(glyphs, [](const PlacedGlyph& glyph) { return glyph.index == 0; })) << text;
    }
    EXPECT_TRUE(world.log.empty());
}

TEST(TextLayout, RunsToTheLeftWhereTheScriptDoes)
{
    TestWorld world;
    const auto pens = [](std::string_view text) {
        const TextLayout layout(text, Plain);
        std::vector<float> found;
        for (const PlacedGlyph& glyph : layout.Place(layout.Break(TextLayout::Endless), 0, 0))
            found.push_back(glyph.pen.x);
        return found;
    };
    // Glyphs come out from left to right, whatever the direction: the digits of a Hebrew line lie at its left end.
    EXPECT_TRUE(std::ranges::is_sorted(pens("שלום 12")));
    const TextLayout layout("שלום 12", Plain);
    const auto glyphs = layout.Place(layout.Break(TextLayout::Endless), 0, 0);
    // The digits come from the default font, the Hebrew letters from another, so one line can mix
    // fonts.
    EXPECT_EQ(glyphs.front().font, Font::Default());
    EXPECT_NE(glyphs.back().font, Font::Default());
    // Joined letters are narrower than single ones.
    EXPECT_LT(WidthOf("ببب"), 3 * WidthOf("ب"));
}

TEST(TextLayout, LinesThatRunToTheLeftBeginBelowOneAnother)
{
    TestWorld world;
    const TextLayout layout("مرحبا بك في المدينة\nمرحبا\nHello", Plain);
    const auto lines = layout.Break(TextLayout::Endless);
    ASSERT_EQ(lines.size(), 3u);
    const auto glyphs = layout.Place(lines, 500, 0);
    // Finds the first glyph whose pen lies below the top of the line. This works because glyphs
    // come line by line from the top, and y points up while a line's top is counted downwards.
    const auto leftOf = [&](const TextLayout::Line& line) {
        const auto first =
            std::ranges::find_if(glyphs, [&](const PlacedGlyph& glyph) { return glyph.pen.y < -line.top; });
        return first->pen.x;
    };
    EXPECT_NEAR(leftOf(lines[0]), 0, 1);
    // The shorter Arabic line is moved by the difference of the widths, so both lines begin at the
    // same right edge. The English line below begins at the left.
    EXPECT_NEAR(leftOf(lines[1]), lines[0].width - lines[1].width, 1);
    EXPECT_NEAR(leftOf(lines[2]), 0, 1);
}

TEST(TextBlock, MakesItsLinesAlikeInLengthWhereItMay)
{
    TestWorld world;
    TextLook look;
    look.fontSize = 20;
    look.isRich = false;
    look.breaksEvenly = true;
    const std::string text = "No video at the moment, try again.";
    // Wide enough for the first line to take all but "again.", which would leave one short word
    // below. Breaking evenly moves "moment, try" down as well.
    const Rect area{0, 0, WidthOf("No video at the moment, try") + 1, 200};
    // Centred text begins half its width to the left of the middle, so the caret at a line's first
    // byte tells the line's width. In an area of 240, a caret at 50 means 2 * (120 - 50) = 140.
    const auto widthOfCaretsLine = [&](std::size_t byte) {
        return 2 * (area.width / 2 - TextBlock().CaretAt(text, look, area, byte).x);
    };
    EXPECT_NEAR(widthOfCaretsLine(0), WidthOf("No video at the"), 1) << "The first line's.";
    EXPECT_NEAR(widthOfCaretsLine(text.find("moment")), WidthOf("moment, try again."), 1);
    look.alignment = Alignment::MiddleLeft;
    // With the text at the left, a caret at 0 proves that a line begins with this word.
    EXPECT_EQ(TextBlock().CaretAt(text, look, area, text.find("moment")).x, 0);
    look.breaksEvenly = false;
    EXPECT_EQ(TextBlock().CaretAt(text, look, area, text.find("again")).x, 0);
}

TEST(TextBlock, BeginsLinesWithSentencesAndWithWholeWords)
{
    TestWorld world;
    TextLook look;
    look.fontSize = 20;
    look.alignment = Alignment::MiddleLeft;
    look.breaksEvenly = true;
    struct Case {
        std::string text;
        const char* firstLine;
        const char* widest;
    };
    // The area is just as wide as the widest text named. In the first case the second sentence
    // fits and gets a line of its own; in the second it is too long and is broken inside. In the
    // Chinese case four of five characters would fit, but the last three are one word and stay
    // together.
    for (const auto& [text, firstLine, widest] :
        {Case{"Not now. An upgrade may help.", "Not now. ", "An upgrade may help."},
            {"Not now. An upgrade may help you.", "Not now. An upgrade ", "An upgrade may help"},
            {"Three dishonest guards have taken our wages. Bring a pistol and shoot the barrels.",
                "Three dishonest guards ", "Bring a pistol and shoot the barrels."},
            {"前进推土机", "前进", "前进推土"}}) {
        const Rect area{0, 0, WidthOf(widest) + 1, 200};
        const auto caret = [&](std::size_t byte) { return TextBlock().CaretAt(text, look, area, byte); };
        // Carets count in bytes, not characters: the two Chinese characters of the last first line
        // make 6.
        const std::size_t second = std::string_view(firstLine).size();
        EXPECT_EQ(caret(second).x, 0) << text;
        EXPECT_LT(caret(second).y, caret(0).y) << text;
    }
}

TEST(TextLayout, TagsChangeTheLook)
{
    TestWorld world;
    TextFormat rich = Plain;
    rich.isRich = true;
    const TextLayout layout(
        "a<b>b<i>c</i></b><color=#ff0000>d</color><size=40>e</size><color=\"#00F8\">f</color> <x>1<2", rich);
    const auto lines = layout.Break(TextLayout::Endless);
    const auto glyphs = layout.Place(lines, 0, 0);
    // Six letters inside and outside the tags, one space, and "<x>1<2" with its six characters: an
    // unknown tag and a lone "<" stay as text.
    ASSERT_EQ(glyphs.size(), 13u);
    EXPECT_EQ(glyphs[0].style, FontStyle::Normal);
    EXPECT_EQ(glyphs[1].style, FontStyle::Bold);
    EXPECT_EQ(glyphs[2].style, FontStyle::BoldItalic);
    EXPECT_EQ(glyphs[3].style, FontStyle::Normal);
    EXPECT_EQ(glyphs[3].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(glyphs[4].size, 40);
    EXPECT_EQ(glyphs[5].size, 20);
    // The short form has one digit for each channel, which is doubled: 8 becomes 88, which is 136
    // in decimal.
    EXPECT_EQ(glyphs[5].color, (Color{0, 0, 1, 136 / 255.0f}));
    // Behind the closing tag a glyph has no colour of its own again.
    EXPECT_FALSE(glyphs[6].color);
    // The largest size in a line sets its height, here the 40 of a single letter.
    EXPECT_FLOAT_EQ(lines[0].height, Font::Default()->LineHeight(40));
    EXPECT_GT(WidthOf("<b>bold</b>", rich), WidthOf("bold", rich));
    EXPECT_GT(WidthOf("<b>bold</b>"), WidthOf("<b>bold</b>", rich));
}

TEST(Font, MeasuresSingleCharacters)
{
    TestWorld world;
    const Font& font = *Font::Default();
    EXPECT_EQ(font.Name(), "Nunito");
    EXPECT_TRUE(font.Has(U'ж'));
    EXPECT_FALSE(font.Has(U'城'));
    // A character that the font lacks has no width, rather than that of a substitute.
    EXPECT_EQ(font.Advance(U'城', 20), 0);
    EXPECT_FLOAT_EQ(font.Advance(U'm', 20), WidthOf("m"));
    EXPECT_GT(font.Advance(U'm', 20, FontStyle::Bold), font.Advance(U'm', 20));
    // Bytes that are no font give null and no exception.
    EXPECT_EQ(Font::Read("no font"), nullptr);
}
