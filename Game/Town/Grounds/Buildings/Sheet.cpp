/*
 * Clips convex outlines to rectangles and turns a sheet with its painted patches into faces.
 * Callers set the outline and lay patches on it with Fill and Add, the later ones on top.
 * BuildWhole then draws the sheet as part of a whole house, while BuildBlock draws what a
 * rectangle cuts out of it. Both take the face from the patches through BuildPatch, and BuildBody
 * adds edges and back but no front. Clipping and facing rely on outlines being convex and
 * anticlockwise.
 */
#include "Game/Town/Grounds/Buildings/Sheet.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Game/Town/Grounds/Pieces.h"

#include <algorithm>

using Engine::MeshBuilder;
using Outline = Sheet::Outline;

namespace {

constexpr float Tiny = 1e-4f;

// What lies behind a line, which is given by its normal and its distance from the origin.
Outline Behind(const Outline& outline, Vector2 normal, float distance)
{
    Outline kept;
    for (std::size_t i = 0; i < outline.size(); i++) {
        const Vector2 from = outline[i];
        const Vector2 to = outline[(i + 1) % outline.size()];
        const float fromBeyond = Dot(from, normal) - distance;
        const float toBeyond = Dot(to, normal) - distance;
        if (fromBeyond <= Tiny)
            kept.push_back(from);
        // The ends must lie clearly on both sides, so that a corner within Tiny of the line is
        // kept once and not doubled by a crossing. With ends at -1 and 3 the new point lies 1/4 of
        // the way along.
        if (std::min(fromBeyond, toBeyond) < -Tiny && std::max(fromBeyond, toBeyond) > Tiny)
            kept.push_back(Lerp(from, to, fromBeyond / (fromBeyond - toBeyond)));
    }
    // An outline that merely touches the line can leave one or two points, which make no face.
    return kept.size() < 3 ? Outline() : kept;
}

Outline Cut(Outline outline, const Rect& area)
{
    // Behind keeps the lower side, so "x at least area.x" is put as "-x at most -area.x".
    outline = Behind(Behind(outline, {-1, 0}, -area.x), {1, 0}, area.x + area.width);
    return Behind(Behind(outline, {0, -1}, -area.y), {0, 1}, area.y + area.height);
}

Vector3 At(Vector2 point, float depth)
{
    return {point.x, point.y, depth};
}

// Corner a of one outline is joined to corner a of the other, so both need the same number of
// corners in the same order.
void BuildSides(MeshBuilder& builder, const Outline& front, float frontDepth, const Outline& back, float backDepth)
{
    for (std::size_t a = 0; a < front.size(); a++) {
        const std::size_t b = (a + 1) % front.size();
        builder.Face(
            {At(front[a], frontDepth), At(front[b], frontDepth), At(back[b], backDepth), At(back[a], backDepth)});
    }
}

void BuildPatch(MeshBuilder& builder, const Sheet::Patch& patch, const Outline& shown, bool isNear)
{
    // Measured on the whole patch and not on the part shown, so that the fade runs on unbroken
    // from one block to the next.
    const Rect extent = ExtentOf(patch.outline);
    std::vector<Vector3> corners;
    std::vector<Color> colors;
    // Walked backwards, an anticlockwise outline gives a face that looks to -z. BuildBody walks
    // its back forwards, to look the other way.
    for (auto point = shown.rbegin(); point != shown.rend(); ++point) {
        corners.push_back(At(*point, -patch.height));
        colors.push_back(Lerp(patch.low, patch.high, InverseLerp(extent.y, extent.y + extent.height, point->y)));
    }
    builder.Face(corners, colors);
    if (isNear && patch.relief == Sheet::Relief::Solid) {
        builder.Paint(patch.low);
        BuildSides(builder, shown, -patch.height, shown, 0);
    }
}

void BuildBody(MeshBuilder& builder, const Sheet& sheet, const Outline& front)
{
    Outline back = front;
    if (sheet.kind == Sheet::Kind::Wall) {
        // Mitred, or its ends would show in the faces of the walls that it meets.
        const float end = std::max(sheet.Extent().width / 2 - sheet.thickness, 0.0f);
        // In a wall 6 wide and 0.2 thick the back corners move from 3 to 2.8, while cuts further
        // in stay straight. This needs an outline centred on x = 0.
        for (Vector2& point : back)
            point.x = std::clamp(point.x, -end, end);
    }
    builder.Paint(sheet.edgeColor);
    BuildSides(builder, front, 0, back, sheet.thickness);
    std::vector<Vector3> corners;
    for (const Vector2 point : back)
        corners.push_back(At(point, sheet.thickness));
    builder.Paint(sheet.backColor);
    builder.Face(corners);
}

} // namespace

Rect ExtentOf(const Outline& outline)
{
    if (outline.empty())
        return {};
    const auto [left, right] = std::ranges::minmax(outline, {}, &Vector2::x);
    const auto [bottom, top] = std::ranges::minmax(outline, {}, &Vector2::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

Outline Sheet::Rectangle(const Rect& area)
{
    const float right = area.x + area.width;
    const float top = area.y + area.height;
    return {{area.x, area.y}, {right, area.y}, {right, top}, {area.x, top}};
}

Outline Sheet::Arch(const Rect& area)
{
    const float radius = area.width / 2;
    const Vector2 center{area.x + radius, area.y + area.height - radius};
    Outline arch{{area.x, area.y}, {area.x + area.width, area.y}};
    const Outline disc = Disc(center, radius);
    // The first 7 of 12 corners run from 0 to 180 degrees, right to left over the top. The area
    // must be at least half as high as it is wide, or the arc would start below the foot.
    arch.insert(arch.end(), disc.begin(), disc.begin() + std::ssize(disc) / 2 + 1);
    return arch;
}

Outline Sheet::Disc(Vector2 center, float radius)
{
    constexpr int Corners = 12;
    Outline disc;
    for (int i = 0; i < Corners; i++) {
        const float angle = static_cast<float>(i) * 360 / Corners * DegreesToRadians;
        disc.push_back(center + Vector2{std::cos(angle), std::sin(angle)} * radius);
    }
    return disc;
}

Outline Sheet::Beam(Vector2 from, Vector2 to, float width)
{
    const Vector2 aside = Pieces::RightOf((to - from).Normalized()) * (width / 2);
    return {from + aside, to + aside, to - aside, from - aside};
}

Rect Sheet::Extent() const
{
    return ExtentOf(outline);
}

Outline Sheet::Within(const Rect& area) const
{
    return Cut(outline, area);
}

void Sheet::Fill(const Rect& area, const Color& low, const Color& high)
{
    if (Outline shape = Within(area); !shape.empty())
        patches.push_back({std::move(shape), low, high});
}

void Sheet::Add(Outline shape, const Color& color, float height, Relief relief)
{
    patches.push_back({std::move(shape), color, color, height, relief});
}

void Sheet::BuildWhole(MeshBuilder& builder, bool isNear) const
{
    if (kind == Kind::Inner)
        return;
    // What lies on top comes first: hidden pixels then cost nothing.
    for (auto patch = patches.rbegin(); patch != patches.rend(); ++patch) {
        if (isNear || patch->relief != Relief::Fine)
            BuildPatch(builder, *patch, patch->outline, isNear);
    }
    if (kind == Kind::Slab)
        BuildBody(builder, *this, outline);
}

// Unlike BuildWhole it takes Fine patches too and builds a body for each kind of sheet, Inner ones
// included.
void Sheet::BuildBlock(MeshBuilder& builder, const Rect& area) const
{
    for (auto patch = patches.rbegin(); patch != patches.rend(); ++patch) {
        if (const Outline shown = Cut(patch->outline, area); !shown.empty())
            BuildPatch(builder, *patch, shown, true);
    }
    BuildBody(builder, *this, Within(area));
}
