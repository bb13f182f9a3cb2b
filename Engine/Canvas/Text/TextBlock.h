#pragma once

#include "Engine/Canvas/Layout/Alignment.h"
#include "Engine/Canvas/Shape.h"
#include "Engine/Canvas/Text/TextLayout.h"

#include <string>
#include <vector>

namespace Engine {

struct TextLook : TextFormat {
    Alignment alignment = Alignment::MiddleCenter;
    bool wraps = true;
    bool breaksEvenly = false;  // Lines of like length, but no more of them. Would move what somebody is writing.
    bool hidesOverflow = false; // Lines that do not fit into the height are left out.
    bool shrinksToFit = false;  // In whole font sizes, down to the smallest one.
    float smallestFontSize = 10;
    bool keepsWordsWhole = false; // Shrinks rather than break a word that is wider than a line.
    int mostLines = 0;            // Shrinks rather than wrap into more; 0: any number.
    float outlineWidth = 0;
    Color outlineColor{0, 0, 0, 1};
    Vector2 shadowOffset; // (0, 0): no shadow.
    Color shadowColor{0, 0, 0, 0.5f};

    bool operator==(const TextLook&) const = default;
};

// A text in a rectangle. What it found out of the text serves until text or format change.
class TextBlock {
public:
    // Of the text at its full font size, wrapped in this width.
    Vector2 SizeOf(const std::string& text, const TextLook& look, float width);
    float FontSizeIn(const std::string& text, const TextLook& look, const Rect& area);
    // The scale tells the pixels in one unit.
    void Draw(
        const std::string& text, const TextLook& look, const Color& color, const Rect& area, float scale, Shape& shape);
    // A line without width, as high as its text line, in front of the character that begins at this byte of a text
    // without tags.
    Rect CaretAt(const std::string& text, const TextLook& look, const Rect& area, std::size_t byte);

private:
    // How the lines lie in the rectangle.
    struct Placement {
        float fit = 1;   // Share of the full font size.
        float width = 0; // Of the rectangle, at the full font size.
        Vector2 corner;  // Upper left one of the text.
        std::vector<TextLayout::Line> lines;
    };

    void Read(const std::string& text, const TextFormat& format);
    Vector2 SizeOf(const TextLook& look, float width) const;
    float FindFit(const TextLook& look, const Rect& area) const;
    Placement Arrange(const TextLook& look, const Rect& area) const;

    TextLayout layout;
    std::string readText;
    TextFormat readFormat;
    bool hasRead = false;
};

} // namespace Engine
