/*
 * Draws a plain piece for each area and remembers the areas drawn, so that HasNewLook can tell
 * when they differ.
 */
#include "Engine/Canvas/Controls/CaretMark.h"

#include "Engine/Canvas/Text/GlyphAtlas.h"

namespace Engine {

bool CaretMark::HasNewLook() const
{
    return drawn != areas;
}

void CaretMark::Draw(const Rect&, float, Shape& shape)
{
    drawn = areas;
    for (const Rect& one : areas)
        shape.AddPiece(one, GlyphAtlas::Current().WhitePoint(), PackColor(color));
}

} // namespace Engine
