#include "Engine/Canvas/Graphic.h"

#include "Engine/Base/Maths.h"
#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/LayoutRect.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeGraphic(Types& types)
{
    types.Add<Graphic>("Graphic")
        .Base<Component>()
        .Field("color", &Graphic::color)
        .Field("blocksPointer", &Graphic::blocksPointer);
}

std::uint32_t PackColor(const Color& color)
{
    const auto byte = [](float value) { return static_cast<std::uint32_t>(Clamp01(value) * 255 + 0.5f); };
    return byte(color.a) << 24 | byte(color.b) << 16 | byte(color.g) << 8 | byte(color.r);
}

void Shape::AddPiece(const Rect& place, const Rect& uv, std::uint32_t color)
{
    const float right = place.x + place.width;
    const float top = place.y + place.height;
    vertices.push_back({{place.x, place.y}, {uv.x, uv.y + uv.height}, color});
    vertices.push_back({{place.x, top}, {uv.x, uv.y}, color});
    vertices.push_back({{right, top}, {uv.x + uv.width, uv.y}, color});
    vertices.push_back({{right, place.y}, {uv.x + uv.width, uv.y + uv.height}, color});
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
    if (drawnArea == area && drawnScale == scale && drawnColor == color && !HasNewLook())
        return shape;
    drawnArea = area;
    drawnScale = scale;
    drawnColor = color;
    shape.vertices.clear();
    shape.texture = nullptr;
    Draw(area, scale, shape);
    return shape;
}

} // namespace Engine
