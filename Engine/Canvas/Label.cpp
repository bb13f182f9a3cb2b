#include "Engine/Canvas/Label.h"

#include "Engine/Base/Text.h"
#include "Engine/Canvas/LayoutRect.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DescribeLabel(Types& types)
{
    types.Add<Label>("Label")
        .Base<Graphic>()
        .Field("text", &Label::text)
        .Field("font", &Label::font)
        .Field("fontSize", &Label::fontSize)
        .Field("fontStyle", &Label::fontStyle)
        .Field("lineSpacing", &Label::lineSpacing)
        .Field("isRich", &Label::isRich)
        .Field("alignment", &Label::alignment)
        .Field("wraps", &Label::wraps)
        .Field("hidesOverflow", &Label::hidesOverflow)
        .Field("shrinksToFit", &Label::shrinksToFit)
        .Field("smallestFontSize", &Label::smallestFontSize)
        .Field("outlineWidth", &Label::outlineWidth)
        .Field("outlineColor", &Label::outlineColor)
        .Field("shadowOffset", &Label::shadowOffset)
        .Field("shadowColor", &Label::shadowColor);
}

namespace {

// Larger glyphs are drawn from pixels of this size.
constexpr float LargestPixels = 200;
constexpr float ItalicSlant = 0.2f;

void AddGlyph(Shape& shape, const PlacedGlyph& glyph, Vector2 pen, float scale, float outline, std::uint32_t color)
{
    const bool isBold = IsBold(glyph.style);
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
    for (auto vertex = shape.vertices.end() - 4; vertex != shape.vertices.end(); ++vertex)
        vertex->position.x += (vertex->position.y - pen.y) * ItalicSlant;
}

} // namespace

const TextLayout& Label::Layout() const
{
    const TextFormat& format = *this;
    if (!hasLayout || layoutText != text || layoutFormat != format) {
        layout = TextLayout(text, format);
        layoutText = text;
        layoutFormat = format;
        hasLayout = true;
    }
    return layout;
}

Vector2 Label::PreferredSize(float width) const
{
    return TextLayout::SizeOf(Layout().Break(wraps ? width : TextLayout::Endless));
}

bool Label::HasNewLook() const
{
    return drawnText != text || drawn != *this || drawnAtlas != GlyphAtlas::Current().Version();
}

float Label::FindFit(const Rect& area) const
{
    const auto fits = [&](float share) {
        const Vector2 size = PreferredSize(area.width / share) * share;
        return size.x <= area.width + 0.01f && size.y <= area.height + 0.01f;
    };
    if (fits(1))
        return 1;
    int tooLarge = static_cast<int>(std::ceil(fontSize));
    int fitting = std::min(static_cast<int>(smallestFontSize), tooLarge);
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (fits(static_cast<float>(middle) / fontSize) ? fitting : tooLarge) = middle;
    }
    return static_cast<float>(std::max(fitting, 1)) / fontSize;
}

Label::Placement Label::Arrange(const Rect& area) const
{
    Placement placement;
    placement.fit = shrinksToFit ? FindFit(area) : 1;
    placement.width = area.width / placement.fit;
    placement.lines = Layout().Break(wraps ? placement.width : TextLayout::Endless);
    while (hidesOverflow && !placement.lines.empty()
        && TextLayout::SizeOf(placement.lines).y * placement.fit > area.height + 0.01f)
        placement.lines.pop_back();
    const float height = TextLayout::SizeOf(placement.lines).y * placement.fit;
    placement.corner = {area.x, area.y + height + (area.height - height) * ShareOf(alignment).y};
    return placement;
}

Rect Label::CaretAt(std::size_t byte) const
{
    const Placement placement = Arrange(Object().GetComponent<LayoutRect>()->Rectangle());
    if (placement.lines.empty())
        return {placement.corner.x, placement.corner.y, 0, 0};
    std::size_t unit = 0;
    for (std::size_t position = 0; position < std::min(byte, text.size());)
        unit += ReadUtf8(text, position) > 0xFFFF ? 2 : 1;
    const Vector2 top = placement.corner
        + Layout().CaretAt(placement.lines, placement.width, ShareOf(alignment).x, unit) * placement.fit;
    const float height = placement.lines.front().height * placement.fit;
    return {top.x, top.y - height, 0, height};
}

void Label::Draw(const Rect& area, float scale, Shape& shape)
{
    drawn = *this;
    drawnText = text;
    drawnAtlas = GlyphAtlas::Current().Version();
    shape.isText = true;
    if (text.empty() || area.width <= 0 || fontSize <= 0)
        return;

    const Placement placement = Arrange(area);
    std::vector<PlacedGlyph> glyphs = Layout().Place(placement.lines, placement.width, ShareOf(alignment).x);
    for (PlacedGlyph& glyph : glyphs) {
        glyph.size *= placement.fit;
        glyph.pen = placement.corner + glyph.pen * placement.fit;
        glyph.pen.y = std::round(glyph.pen.y * scale) / scale;
    }
    if (shadowOffset != Vector2()) {
        for (const PlacedGlyph& glyph : glyphs)
            AddGlyph(shape, glyph, glyph.pen + shadowOffset, scale, outlineWidth, PackColor(shadowColor));
    }
    if (outlineWidth > 0) {
        for (const PlacedGlyph& glyph : glyphs)
            AddGlyph(shape, glyph, glyph.pen, scale, outlineWidth, PackColor(outlineColor));
    }
    const std::uint32_t packed = PackColor(color);
    for (const PlacedGlyph& glyph : glyphs)
        AddGlyph(shape, glyph, glyph.pen, scale, 0, glyph.color ? PackColor(*glyph.color) : packed);
}

} // namespace Engine
