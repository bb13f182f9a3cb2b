#pragma once

#include "Engine/Canvas/Text/Font.h"
#include "Engine/Canvas/Text/RichText.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct TextFormat {
    Ref<Font> font; // None: the default font.
    float fontSize = 32;
    FontStyle fontStyle = FontStyle::Normal;
    float lineSpacing = 1;
    bool isRich = true; // See ReadRichText.

    bool operator==(const TextFormat&) const = default;
};

struct PlacedGlyph {
    const Font* font = nullptr;
    std::uint32_t index = 0;
    float size = 0; // Of its font.
    FontStyle style = FontStyle::Normal;
    std::optional<Color> color;
    Vector2 pen; // On the base line, from the left of the text's first line's top; y is below 0.
};

// A text cut into shaped pieces, ready to be broken into lines of any width. Knows the ways of all the world's scripts:
// joined letters, right-to-left lines, breaks where the language has them.
class TextLayout {
public:
    struct Line {
        std::size_t firstCluster = 0;
        std::size_t endCluster = 0; // Without blanks at its end.
        float width = 0;
        float top = 0; // Distance from the top of the text.
        float height = 0;
        float fontSize = 0; // The largest in it.
        bool endsInWord = false;
    };
    static constexpr float Endless = std::numeric_limits<float>::infinity();

    TextLayout() = default;
    TextLayout(std::string_view text, const TextFormat& format);

    // Lines no wider than this, as far as their words allow.
    std::vector<Line> Break(float width) const;
    // No more of them, but alike in length: a word alone on the last one looks lost. Where there are lines enough, each
    // sentence begins one.
    std::vector<Line> BreakEvenly(float width) const;
    static Vector2 SizeOf(const std::vector<Line>& lines);
    // From left to right. Each line lies in the width as the share says: 0 to the left, 1 to the right.
    std::vector<PlacedGlyph> Place(const std::vector<Line>& lines, float width, float share) const;
    // The upper end of a caret in front of this UTF-16 unit of the text without tags, placed in the same way.
    Vector2 CaretAt(const std::vector<Line>& lines, float width, float share, std::size_t unit) const;

private:
    // What cannot be parted: one character with its marks, or several that share a glyph.
    struct Cluster {
        std::size_t start = 0; // In the text.
        std::uint32_t firstGlyph = 0;
        std::uint32_t glyphCount = 0;
        float advance = 0;
        float fontSize = 0;
        std::uint8_t level = 0; // Odd: runs to the left.
        bool isBlank = false;
        bool endsLine = false;
    };
    // Where a line may begin, and what ends there.
    enum class Gap : std::uint8_t { None, Word, Sentence };
    struct Run {
        std::size_t start = 0;
        std::size_t end = 0;
        const Font* font = nullptr;
        const TextSpan* span = nullptr;
        std::uint8_t level = 0;
    };

    std::vector<Run> Split(const Font& font) const;
    void Shape(const Run& run);
    void FindGaps() const;
    // The clusters from first to end.
    std::vector<Line> Break(std::size_t first, std::size_t end, float width) const;
    std::vector<Line> BreakEvenly(std::size_t first, std::size_t end, float width) const;
    float TopBelow(const Line& line) const { return line.top + line.height * format.lineSpacing; }
    // The clusters from first to end as they stand from left to right.
    std::vector<std::size_t> Order(std::size_t first, std::size_t end) const;

    TextFormat format;
    const Font* font = nullptr;
    RichText source;
    std::vector<Cluster> clusters;   // In the order of the text.
    std::vector<PlacedGlyph> glyphs; // From left to right within a cluster; pens from its left end.
    mutable std::vector<Gap> gaps;   // In front of each unit of the text. Found when first needed.
};

} // namespace Engine
