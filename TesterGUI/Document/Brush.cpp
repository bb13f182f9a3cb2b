#include "TesterGUI/Document/Brush.h"

#include "Engine/Canvas/Text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>

namespace Halvern::TesterGUI {

using Engine::Color;
using Engine::Rect;
using Engine::Vector2;

void Brush::Begin(float screenHeight, float pixelsPerPoint)
{
    list.Clear();
    scale = pixelsPerPoint;
    height = screenHeight / scale;
    clip = {};
    const Rect point = Engine::GlyphAtlas::Current().WhitePoint();
    white = {point.x, point.y};
}

void Brush::Finish()
{
    if (!list.indices.empty())
        Engine::DrawOverlay(list);
}

std::vector<Vector2> Brush::Outline(const Rect& area, float radius, float inset)
{
    constexpr int steps = 5; // Of each quarter.
    radius = std::max(std::min({radius, area.width / 2, area.height / 2}), 0.0f);
    const float bend = std::max(radius - inset, 0.0f);
    const float edge = std::max(radius, inset);
    std::vector<Vector2> points;
    for (int corner = 0; corner < 4; corner++) {
        const bool isRight = corner == 1 || corner == 2;
        const bool isLow = corner >= 2;
        const Vector2 center{
            isRight ? area.x + area.width - edge : area.x + edge, isLow ? area.y + area.height - edge : area.y + edge};
        for (int i = 0; i <= steps; i++) {
            const float angle = (static_cast<float>(corner) - 2 + static_cast<float>(i) / steps) * 1.5707963f;
            points.push_back(center + Vector2(std::cos(angle), std::sin(angle)) * bend);
        }
    }
    return points;
}

std::uint32_t Brush::AddPoint(Vector2 point, std::uint32_t color)
{
    list.vertices.push_back({{point.x * scale, (height - point.y) * scale}, white, color});
    return static_cast<std::uint32_t>(list.vertices.size() - 1);
}

void Brush::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c)
{
    list.indices.insert(list.indices.end(), {a, b, c});
    list.batches.back().indexCount += 3;
}

void Brush::UseTexture(const Engine::Texture* texture)
{
    Rect pixels;
    if (clip.width > 0 && clip.height > 0)
        pixels = {clip.x * scale, (height - clip.y - clip.height) * scale, clip.width * scale, clip.height * scale};
    if (!list.batches.empty() && list.batches.back().texture == texture && list.batches.back().clip == pixels)
        return;
    list.batches.push_back({texture, pixels, static_cast<std::uint32_t>(list.indices.size()), 0});
}

void Brush::Band(
    const std::vector<Vector2>& from, std::uint32_t fromColor, const std::vector<Vector2>& to, std::uint32_t toColor)
{
    const auto first = static_cast<std::uint32_t>(list.vertices.size());
    for (std::size_t i = 0; i < from.size(); i++) {
        AddPoint(from[i], fromColor);
        AddPoint(to[i], toColor);
    }
    const auto count = static_cast<std::uint32_t>(from.size());
    for (std::uint32_t i = 0; i < count; i++) {
        const std::uint32_t now = first + i * 2;
        const std::uint32_t next = first + (i + 1) % count * 2;
        AddTriangle(now, now + 1, next + 1);
        AddTriangle(now, next + 1, next);
    }
}

void Brush::Fill(const Rect& area, const Color& color, float radius)
{
    if (color.a <= 0 || area.width <= 0 || area.height <= 0)
        return;
    UseTexture(&Engine::GlyphAtlas::Current().Picture());
    const std::uint32_t packed = Engine::PackColor(color);
    const float soft = radius > 0 ? 0.5f / scale : 0; // The edge fades over a pixel.
    const auto inner = Outline(area, radius, soft);
    const auto first = static_cast<std::uint32_t>(list.vertices.size());
    for (const Vector2 point : inner)
        AddPoint(point, packed);
    for (std::uint32_t i = 2; i < inner.size(); i++)
        AddTriangle(first, first + i - 1, first + i);
    if (soft > 0)
        Band(inner, packed, Outline(area, radius, -soft), Engine::PackColor(color.WithAlpha(0)));
}

void Brush::Frame(const Rect& area, const Color& color, float width, float radius)
{
    if (color.a <= 0 || width <= 0)
        return;
    UseTexture(&Engine::GlyphAtlas::Current().Picture());
    const std::uint32_t packed = Engine::PackColor(color);
    Band(Outline(area, radius, 0), packed, Outline(area, radius, width), packed);
}

void Brush::Triangle(Vector2 a, Vector2 b, Vector2 c, const Color& color)
{
    UseTexture(&Engine::GlyphAtlas::Current().Picture());
    const std::uint32_t packed = Engine::PackColor(color);
    const std::uint32_t first = AddPoint(a, packed);
    AddPoint(b, packed);
    AddPoint(c, packed);
    AddTriangle(first, first + 1, first + 2);
}

void Brush::Picture(const Rect& area, const Engine::Texture& texture, const Color& color)
{
    UseTexture(&texture);
    const std::uint32_t packed = Engine::PackColor(color);
    const auto first = static_cast<std::uint32_t>(list.vertices.size());
    for (const Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)}) {
        AddPoint(Vector2(area.x, area.y) + corner * Vector2(area.width, area.height), packed);
        list.vertices.back().uv = corner;
    }
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

Rect Brush::ForText(const Rect& area) const
{
    return {area.x, height - area.y - area.height, area.width, area.height};
}

void Brush::Add(const Engine::Shape& text)
{
    if (text.vertices.empty())
        return;
    UseTexture(&Engine::GlyphAtlas::Current().Picture());
    auto first = static_cast<std::uint32_t>(list.vertices.size());
    for (const Engine::OverlayVertex& vertex : text.vertices)
        list.vertices.push_back({vertex.position * scale, vertex.uv, vertex.color});
    const std::size_t before = list.indices.size();
    for (; first < list.vertices.size(); first += 4)
        Engine::AddPieceIndices(list.indices, first);
    list.batches.back().indexCount += static_cast<std::uint32_t>(list.indices.size() - before);
}

} // namespace Halvern::TesterGUI
