/*
 * Keeps drawn glyphs in one opacity texture, packed in rows from one edge, and gives their places
 * in it. Find draws a glyph on its first use and remembers it. When there is no room, Begin clears
 * everything, often at twice the size, and raises version; places handed out before no longer hold
 * then.
 */
#include "Engine/Canvas/Text/GlyphAtlas.h"

#include "Engine/Canvas/Text/Font.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Engine {

namespace {

constexpr int FirstSize = 1024;
constexpr int LargestSize = 4096;
constexpr int WhiteSpot = 4;
constexpr int Gap = 2; // Keeps neighbours out of smoothed edges.

} // namespace

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const
{
    std::uint64_t mixed = reinterpret_cast<std::uintptr_t>(key.font) + key.glyph * 0x9E3779B97F4A7C15u;
    // Bold takes the lowest bit beside the doubled outline, so the two do not mix.
    mixed ^= (static_cast<std::uint64_t>(key.size) << 32 | static_cast<std::uint32_t>(key.outline * 2 + key.isBold))
        * 0xC2B2AE3D27D4EB4Fu;
    return static_cast<std::size_t>(mixed ^ mixed >> 29);
}

GlyphAtlas& GlyphAtlas::Current()
{
    return World::Current().Room<GlyphAtlas>();
}

GlyphAtlas::GlyphAtlas()
    : texture(std::make_unique<Texture>(TextureChannels::Opacity))
{
    texture->wrap = TextureWrap::Clamp;
    Begin(FirstSize);
}

void GlyphAtlas::Begin(int size)
{
    texture->SetPixels(size, size, {});
    // Full opacity in a corner, so that plain areas can be drawn with this texture too.
    texture->SetPixels(0, 0, WhiteSpot, WhiteSpot, std::vector<std::uint8_t>(WhiteSpot * WhiteSpot, 255));
    glyphs.clear();
    rowX = WhiteSpot + Gap;
    rowY = 0;
    rowHeight = WhiteSpot + Gap;
    version++;
}

Rect GlyphAtlas::WhitePoint() const
{
    // At a width of 1024 this is 2 / 1024. The empty size puts all corners on the same spot.
    const float middle = WhiteSpot / 2.0f / static_cast<float>(texture->Width());
    return {middle, middle, 0, 0};
}

bool GlyphAtlas::Reserve(int width, int height, int& x, int& y)
{
    // With 1000 of 1024 columns taken, a width of 30 starts a new row above the highest glyph of
    // this one.
    if (rowX + width > texture->Width()) {
        rowX = 0;
        rowY += rowHeight;
        rowHeight = 0;
    }
    if (rowY + height > texture->Height() || width > texture->Width())
        return false;
    x = rowX;
    y = rowY;
    rowX += width;
    rowHeight = std::max(rowHeight, height);
    return true;
}

const GlyphAtlas::Glyph& GlyphAtlas::Find(
    const Font& font, std::uint32_t glyph, float pixelsPerEm, bool isBold, float outline)
{
    // Sizes are compared in 64ths of a pixel, so tiny differences share one picture.
    const Key key{&font, glyph, static_cast<std::int32_t>(std::lround(pixelsPerEm * 64)),
        static_cast<std::int32_t>(std::lround(outline * 64)), isBold};
    if (const auto known = glyphs.find(key); known != glyphs.end())
        return known->second;

    const GlyphPixels pixels = font.Draw(glyph, pixelsPerEm, isBold, outline);
    // Blank glyphs such as the space are remembered as empty and not drawn again.
    if (pixels.coverage.empty())
        return glyphs[key] = {};
    int x = 0;
    int y = 0;
    while (!Reserve(pixels.width + Gap, pixels.height + Gap, x, y)) {
        // Does not fit even into an empty texture of the largest size, so it stays blank; without
        // this the loop would not end.
        if (texture->Width() == LargestSize && glyphs.empty())
            return glyphs[key] = {};
        Begin(std::min(texture->Width() * 2, LargestSize));
    }
    texture->SetPixels(x, y, pixels.width, pixels.height, pixels.coverage);

    // Read only now, as Begin may have changed it. The reference returned below lasts until the
    // next Begin, which a later Find can cause.
    const auto size = static_cast<float>(texture->Width());
    const auto width = static_cast<float>(pixels.width);
    const auto height = static_cast<float>(pixels.height);
    return glyphs[key] = {{static_cast<float>(x) / size, static_cast<float>(y) / size, width / size, height / size},
               {static_cast<float>(pixels.left), static_cast<float>(pixels.bottom), width, height}};
}

} // namespace Engine
