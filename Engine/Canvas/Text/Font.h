#pragma once

#include "Engine/Objects/Resources.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

namespace Engine {

enum class FontStyle { Normal, Bold, Italic, BoldItalic };

constexpr bool IsBold(FontStyle style)
{
    return style == FontStyle::Bold || style == FontStyle::BoldItalic;
}
constexpr bool IsItalic(FontStyle style)
{
    return style == FontStyle::Italic || style == FontStyle::BoldItalic;
}

// One glyph as pixels: how much of each is covered, the top row first.
struct GlyphPixels {
    int left = 0;   // From the pen to the left column.
    int bottom = 0; // From the base line up to the lower edge.
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> coverage;
};

// A font file (TrueType or OpenType). Sizes are the height of an em, in whatever unit the caller thinks in.
class Font final : public Asset {
public:
    // None for a broken file.
    static std::unique_ptr<Font> Read(std::string file);
    ~Font() override;

    // The one for texts that name none; none when the content has no fonts.
    static Font* Default();
    // For this character: this font, else the first in the folder "Fonts" that has it, else this one.
    const Font& For(char32_t character) const;

    const std::string& Name() const { return name; } // "Nunito".
    // Without the other fonts.
    bool Has(char32_t character) const;
    // Of one character by itself; 0 for one that the font does not have.
    float Advance(char32_t character, float size, FontStyle style = FontStyle::Normal) const;
    float Ascent(float size) const { return ascent * size; } // Above the base line.
    float LineHeight(float size) const { return lineHeight * size; }

    // For the text layout.
    hb_font_t* ShapingFont() const; // 1000 units to the em.
    // What bold adds to the advance of a glyph.
    static float BoldAdvance(float size) { return size * 0.04f; }
    // The outline is what is added around, in pixels.
    GlyphPixels Draw(std::uint32_t glyph, float pixelsPerEm, bool isBold, float outline) const;

private:
    struct Face;
    explicit Font(std::unique_ptr<Face> face);

    std::unique_ptr<Face> face;
    std::string name;
    float ascent = 0;
    float lineHeight = 0;
};

} // namespace Engine
