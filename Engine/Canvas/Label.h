#pragma once

#include "Engine/Canvas/Alignment.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text/TextLayout.h"

#include <string>

namespace Engine {

struct LabelLook : TextFormat {
    Alignment alignment = Alignment::MiddleCenter;
    bool wraps = true;
    bool hidesOverflow = false; // Lines that do not fit into the height are left out.
    bool shrinksToFit = false;  // In whole font sizes, down to the smallest one.
    float smallestFontSize = 10;
    float outlineWidth = 0;
    Color outlineColor{0, 0, 0, 1};
    Vector2 shadowOffset; // (0, 0): no shadow.
    Color shadowColor{0, 0, 0, 0.5f};

    bool operator==(const LabelLook&) const = default;
};

// A text in its rectangle.
class Label : public Graphic, public LabelLook {
public:
    std::string text;

    // Of the text at its full font size, wrapped in this width.
    Vector2 PreferredSize(float width) const override;
    // A line without width, as high as its text line, in front of the character that begins at this byte of a text
    // without tags; in the space of the object.
    Rect CaretAt(std::size_t byte) const;

protected:
    bool HasNewLook() const override;
    void Draw(const Rect& area, float scale, Shape& shape) override;

private:
    // How the lines lie in the rectangle.
    struct Placement {
        float fit = 1;   // Share of the full font size.
        float width = 0; // Of the rectangle, at the full font size.
        Vector2 corner;  // Upper left one of the text.
        std::vector<TextLayout::Line> lines;
    };
    Placement Arrange(const Rect& area) const;
    const TextLayout& Layout() const;
    // The largest font size, as a share of the full one, at which the text fits.
    float FindFit(const Rect& area) const;

    mutable TextLayout layout;
    mutable std::string layoutText;
    mutable TextFormat layoutFormat;
    mutable bool hasLayout = false;
    LabelLook drawn;
    std::string drawnText;
    std::uint32_t drawnAtlas = 0;
};

} // namespace Engine
