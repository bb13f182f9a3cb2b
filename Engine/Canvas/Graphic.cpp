/*
 * Keeps a graphic's shape between calls and has Draw fill it anew only when area, scale, color,
 * atlas version or look differ; a new tint is reported by TakeChange but leaves the shape as it
 * is.
 */
#include "Engine/Canvas/Graphic.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeGraphic(Types& types)
{
    types.Add<Graphic>("Graphic")
        .Base<Component>()
        .Field("color", &Graphic::color)
        .Field("blocksPointer", &Graphic::blocksPointer)
        .Field("fingerReach", &Graphic::fingerReach);
}

void Graphic::OnWake()
{
    if (!Object().GetComponent<LayoutRect>())
        Object().AddComponent<LayoutRect>();
}

void Graphic::Join(CanvasNode& node)
{
    node.graphic = this;
}

bool Graphic::TakeChange()
{
    const bool hasNewTint = drawnTint != tint;
    drawnTint = tint;
    return hasNewTint || color != drawnColor || HasNewLook();
}

const Shape& Graphic::Update(const Rect& area, float scale)
{
    const std::uint32_t atlas = GlyphAtlas::Current().Version();
    if (drawnArea == area && drawnScale == scale && drawnColor == color && drawnAtlas == atlas && !HasNewLook())
        return shape;
    // This is the version from before Draw: should drawing change the atlas, the next Update finds
    // a newer one and draws again.
    drawnAtlas = atlas;
    drawnArea = area;
    drawnScale = scale;
    drawnColor = color;
    shape.vertices.clear();
    shape.texture = nullptr;
    Draw(area, scale, shape);
    return shape;
}

} // namespace Engine
