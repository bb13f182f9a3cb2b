/*
 * Fits a text into a rectangle and turns it into textured pieces of a Shape. The public methods
 * first call Read, which lays the text out anew only when text or format changed; the const
 * methods work on that stored layout. Arrange picks the share of the font size, breaks the lines
 * and finds the upper left corner. Draw and CaretAt both scale the layout's positions by that
 * share, so that caret and glyphs agree.
 */
#include "Engine/Canvas/Text/TextBlock.h"

#include "Engine/Base/Text.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Engine {

namespace {

// Larger glyphs are drawn from pixels of this size.
constexpr float LargestPixels = 200;
constexpr float ItalicSlant = 0.2f;

void AddGlyph(Shape& shape, const PlacedGlyph& glyph, Vector2 pen, float scale, float outline, std::uint32_t color)
{
    const bool isBold = IsBold(glyph.style);
    // A glyph of size 150 at scale 2 would need 300 pixels; it is drawn from 200, and unit becomes
    // 150 / 200 = 0.75 for each atlas pixel. Dividing the outline by unit turns it into atlas
    // pixels as well.
    const float pixels = std::min(glyph.size * scale, LargestPixels);
    const float unit = glyph.size / pixels;
    const GlyphAtlas::Glyph& found =
        GlyphAtlas::Current().Find(*glyph.font, glyph.index, pixels, isBold, outline / unit);
    if (found.place.width == 0)
        return;
    const Rect place{pen.x + found.place.x * unit, pen.y + found.place.y * unit, found.place.width * unit,
        found.place.height * unit};
    shape.AddPiece(place, found.uv, color);
    if (!IsItalic(glyph.style))
        return;
    // Leans the four corners just added about the base line: one 10 units above it moves 2 to the
    // right, one below it to the left.
    for (auto vertex = shape.vertices.end() - 4; vertex != shape.vertices.end(); ++vertex)
        vertex->position.x += (vertex->position.y - pen.y) * ItalicSlant;
}

} // namespace

void TextBlock::Read(const std::string& text, const TextFormat& format)
{
    // Only the TextFormat part of a look is compared, so a new alignment, shadow or outline keeps
    // the layout.
    if (hasRead && readText == text && readFormat == format)
        return;
    layout = TextLayout(text, format);
    readText = text;
    readFormat = format;
    hasRead = true;
}

Vector2 TextBlock::SizeOf(const std::string& text, const TextLook& look, float width)
{
    Read(text, look);
    return SizeOf(look, width);
}

Vector2 TextBlock::SizeOf(const TextLook& look, float width) const
{
    return TextLayout::SizeOf(layout.Break(look.wraps ? width : TextLayout::Endless));
}

float TextBlock::FindFit(const TextLook& look, const Rect& area) const
{
    // Breaks that the text itself holds cannot be shrunk away.
    const std::size_t mostLines = look.mostLines > 0
        ? std::max(static_cast<std::size_t>(look.mostLines), layout.Break(TextLayout::Endless).size())
        : std::numeric_limits<std::size_t>::max();
    const auto fits = [&](float share) {
        // Breaking at width / share and scaling by share afterwards equals breaking smaller glyphs
        // at the real width: 100 units at share 0.5 are broken as 200.
        const auto lines = layout.Break(look.wraps ? area.width / share : TextLayout::Endless);
        if (lines.size() > mostLines
            || (look.keepsWordsWhole && std::ranges::any_of(lines, &TextLayout::Line::endsInWord)))
            return false;
        const Vector2 size = TextLayout::SizeOf(lines) * share;
        return size.x <= area.width + 0.01f && size.y <= area.height + 0.01f;
    };
    if (fits(1))
        return 1;
    // Halves the gap between a size that is too large and one that is taken to fit. From 20 down
    // to 10 it may try 15 (fits), 17 (does not) and 16 (fits), which gives 16 / 20 = 0.8. The
    // smallest size is not tried and is the result even when the text overflows there.
    int tooLarge = static_cast<int>(std::ceil(look.fontSize));
    int fitting = std::min(static_cast<int>(look.smallestFontSize), tooLarge);
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (fits(static_cast<float>(middle) / look.fontSize) ? fitting : tooLarge) = middle;
    }
    return static_cast<float>(std::max(fitting, 1)) / look.fontSize;
}

float TextBlock::FontSizeIn(const std::string& text, const TextLook& look, const Rect& area)
{
    Read(text, look);
    return look.fontSize * Arrange(look, area).fit;
}

TextBlock::Placement TextBlock::Arrange(const TextLook& look, const Rect& area) const
{
    Placement placement;
    placement.fit = look.shrinksToFit ? FindFit(look, area) : 1;
    placement.width = area.width / placement.fit;
    placement.lines = look.wraps && look.breaksEvenly
        ? layout.BreakEvenly(placement.width)
        : layout.Break(look.wraps ? placement.width : TextLayout::Endless);
    // The last lines go first, and all of them may go; CaretAt then has no line to ask for.
    while (look.hidesOverflow && !placement.lines.empty()
        && TextLayout::SizeOf(placement.lines).y * placement.fit > area.height + 0.01f)
        placement.lines.pop_back();
    const float height = TextLayout::SizeOf(placement.lines).y * placement.fit;
    // The corner is the top of the text, with y up: 40 high in an area of 100 from y = 0, with a
    // share of 0.5, it lies at 0 + 40 + 30 = 70.
    placement.corner = {area.x, area.y + height + (area.height - height) * ShareOf(look.alignment).y};
    return placement;
}

Rect TextBlock::CaretAt(const std::string& text, const TextLook& look, const Rect& area, std::size_t byte)
{
    Read(text, look);
    const Placement placement = Arrange(look, area);
    if (placement.lines.empty())
        return {placement.corner.x, placement.corner.y, 0, 0};
    std::size_t unit = 0;
    // Counts UTF-16 units, as the layout does; characters above 0xFFFF take two.
    for (std::size_t position = 0; position < std::min(byte, text.size());)
        unit += ReadUtf8(text, position) > 0xFFFF ? 2 : 1;
    const Vector2 top = placement.corner
        + layout.CaretAt(placement.lines, placement.width, ShareOf(look.alignment).x, unit) * placement.fit;
    const float height = placement.lines.front().height * placement.fit;
    return {top.x, top.y - height, 0, height};
}

void TextBlock::Draw(
    const std::string& text, const TextLook& look, const Color& color, const Rect& area, float scale, Shape& shape)
{
    shape.isText = true;
    if (text.empty() || look.fontSize <= 0)
        return;
    Read(text, look);
    const Placement placement = Arrange(look, area);
    std::vector<PlacedGlyph> glyphs = layout.Place(placement.lines, placement.width, ShareOf(look.alignment).x);
    for (PlacedGlyph& glyph : glyphs) {
        glyph.size *= placement.fit;
        glyph.pen = placement.corner + glyph.pen * placement.fit;
        // Puts the base line on a whole pixel: 10.3 at scale 2 is 20.6, rounded to 21, so 10.5.
        glyph.pen.y = std::round(glyph.pen.y * scale) / scale;
    }
    const auto fade = [&color](const Color& own) { return PackColor({own.r, own.g, own.b, own.a * color.a}); };
    // Shadow, outline and face each go over all glyphs in turn, so that no outline is added after
    // a neighbor's face.
    if (look.shadowOffset != Vector2()) {
        for (const PlacedGlyph& glyph : glyphs)
            AddGlyph(shape, glyph, glyph.pen + look.shadowOffset, scale, look.outlineWidth, fade(look.shadowColor));
    }
    if (look.outlineWidth > 0) {
        for (const PlacedGlyph& glyph : glyphs)
            AddGlyph(shape, glyph, glyph.pen, scale, look.outlineWidth, fade(look.outlineColor));
    }
    const std::uint32_t packed = PackColor(color);
    for (const PlacedGlyph& glyph : glyphs)
        AddGlyph(shape, glyph, glyph.pen, scale, 0, glyph.color ? fade(*glyph.color) : packed);
}

} // namespace Engine
