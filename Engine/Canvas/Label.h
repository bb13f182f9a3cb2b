#pragma once

#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text/TextBlock.h"

#include <string>

namespace Engine {

// A text in its rectangle.
class Label : public Graphic, public TextLook {
public:
    std::string text;

    // Of the text at its full font size, wrapped in this width.
    Vector2 PreferredSize(float width) const override;
    // In its rectangle as it is now: smaller than the font size when the text shrinks to fit.
    float ShownFontSize() const;
    // A line without width, as high as its text line, in front of the character that begins at this byte of a text
    // without tags; in the space of the object.
    Rect CaretAt(std::size_t byte) const;

protected:
    bool HasNewLook() const override;
    void Draw(const Rect& area, float scale, Shape& shape) override;

private:
    mutable TextBlock block;
    TextLook drawn;
    std::string drawnText;
};

} // namespace Engine
