#pragma once

#include "Engine/Render/Texture.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_map>

namespace Engine {

class Font;

// All glyphs in use, as white on one texture, so that a whole canvas goes out in one draw.
class GlyphAtlas {
public:
    struct Glyph {
        Rect uv;    // No size for a glyph without pixels.
        Rect place; // From the pen on the base line, in pixels.
    };

    static GlyphAtlas& Current();
    GlyphAtlas();

    // The outline is what is added around the glyph, in pixels.
    const Glyph& Find(const Font& font, std::uint32_t glyph, float pixelsPerEm, bool isBold = false, float outline = 0);
    // A point without size in the middle of a white spot.
    Rect WhitePoint() const;
    Texture& Picture() const { return *texture; }
    // Changes when a full atlas starts anew: places found before show other glyphs then.
    std::uint32_t Version() const { return version; }

private:
    struct Key {
        const Font* font = nullptr;
        std::uint32_t glyph = 0;
        std::int32_t size = 0; // In 1/64 pixels, as is the outline.
        std::int32_t outline = 0;
        bool isBold = false;

        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    void Begin(int size);
    // False when it is full.
    bool Reserve(int width, int height, int& x, int& y);

    std::unique_ptr<Texture> texture;
    std::unordered_map<Key, Glyph, Hash> glyphs;
    std::uint32_t version = 0;
    // Glyphs fill rows from left to right.
    int rowX = 0;
    int rowY = 0;
    int rowHeight = 0;
};

} // namespace Engine
