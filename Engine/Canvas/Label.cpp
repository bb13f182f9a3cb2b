/*
 * Measures and draws a text by handing the string, the label itself as its TextLook and a width or
 * rectangle to one TextBlock, and remembers what was drawn last to tell when the shape is out of
 * date.
 */
#include "Engine/Canvas/Label.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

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
        .Field("breaksEvenly", &Label::breaksEvenly)
        .Field("hidesOverflow", &Label::hidesOverflow)
        .Field("shrinksToFit", &Label::shrinksToFit)
        .Field("smallestFontSize", &Label::smallestFontSize)
        .Field("keepsWordsWhole", &Label::keepsWordsWhole)
        .Field("mostLines", &Label::mostLines)
        .Field("outlineWidth", &Label::outlineWidth)
        .Field("outlineColor", &Label::outlineColor)
        .Field("shadowOffset", &Label::shadowOffset)
        .Field("shadowColor", &Label::shadowColor);
}

Vector2 Label::PreferredSize(float width) const
{
    return block.SizeOf(text, *this, width);
}

float Label::ShownFontSize() const
{
    // Needs a LayoutRect on the object; Graphic::OnWake adds one where it is missing.
    return block.FontSizeIn(text, *this, Object().GetComponent<LayoutRect>()->Rectangle());
}

Rect Label::CaretAt(std::size_t byte) const
{
    return block.CaretAt(text, *this, Object().GetComponent<LayoutRect>()->Rectangle(), byte);
}

bool Label::HasNewLook() const
{
    // Covers the text and the fields of TextLook. The color is left out, as Graphic compares it
    // itself.
    return drawnText != text || drawn != *this;
}

void Label::Draw(const Rect& area, float scale, Shape& shape)
{
    // Only the TextLook part of the label is copied, which is what HasNewLook compares against.
    drawn = *this;
    drawnText = text;
    block.Draw(text, *this, color, area, scale, shape);
}

} // namespace Engine
