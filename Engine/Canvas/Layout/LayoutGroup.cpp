/*
 * Measures and places the children of a group in a row, a column or a grid. PreferredSize adds up
 * what the children need, and Arrange works out their sizes, aligns them as one block and hands
 * each its place through PutAt. Both take their children from Children and their sizes from SizeOf
 * or the cell size, so a change to one way of measuring must be made in both. The measuring goes
 * down the tree, since a child may hold a group of its own.
 */
#include "Engine/Canvas/Layout/LayoutGroup.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DescribeLayoutGroup(Types& types)
{
    // FindFastening in LayoutRect.cpp looks up these names too, so they are also words of the
    // short form of a rectangle.
    types.AddEnumeration<Alignment>("Alignment",
        {{"UpperLeft", Alignment::UpperLeft}, {"UpperCenter", Alignment::UpperCenter},
            {"UpperRight", Alignment::UpperRight}, {"MiddleLeft", Alignment::MiddleLeft},
            {"MiddleCenter", Alignment::MiddleCenter}, {"MiddleRight", Alignment::MiddleRight},
            {"LowerLeft", Alignment::LowerLeft}, {"LowerCenter", Alignment::LowerCenter},
            {"LowerRight", Alignment::LowerRight}});
    types.AddEnumeration<LayoutDirection>("LayoutDirection",
        {{"Horizontal", LayoutDirection::Horizontal}, {"Vertical", LayoutDirection::Vertical},
            {"Grid", LayoutDirection::Grid}});
    types.Add<LayoutGroup>("LayoutGroup")
        .Base<Component>()
        .Field("direction", &LayoutGroup::direction)
        .Field("padding", &LayoutGroup::padding)
        .Field("spacing", &LayoutGroup::spacing)
        .Field("alignment", &LayoutGroup::alignment)
        .Field("sharesWidth", &LayoutGroup::sharesWidth)
        .Field("sharesHeight", &LayoutGroup::sharesHeight)
        .Field("cellSize", &LayoutGroup::cellSize)
        .Field("columns", &LayoutGroup::columns);
}

namespace {

// The size that a child takes when its group leaves it the choice; a width above 0 is given.
Vector2 SizeOf(const LayoutRect& child, float room, float givenWidth)
{
    Vector2 size = child.Size();
    if (givenWidth > 0)
        size.x = givenWidth;
    else if (child.fitsWidth)
        size.x = child.PreferredSize(room).x;
    // Comes after the width, because the height of a wrapped text depends on it.
    if (child.fitsHeight)
        size.y = child.PreferredSize(size.x).y;
    return size;
}

} // namespace

std::vector<LayoutRect*> LayoutGroup::Children() const
{
    std::vector<LayoutRect*> children;
    for (int i = 0; i < Object().ChildCount(); i++) {
        const SceneObject& child = Object().Child(i);
        // Inactive children, those without a LayoutRect and those that ignore the layout take up
        // no place and no spacing.
        auto* rect = child.IsActive() ? child.GetComponent<LayoutRect>() : nullptr;
        if (rect && !rect->ignoresLayout)
            children.push_back(rect);
    }
    return children;
}

int LayoutGroup::ColumnsIn(float width) const
{
    if (columns > 0)
        return columns;
    // A row of n cells has n - 1 gaps, so one spacing is added to the width: 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. The 0.01 keeps a rounding error from costing a column,
    // and the lower bound of 1 prevents a division by zero.
    const float fitting = (width + spacing.x + 0.01f) / std::max(cellSize.x + spacing.x, 1.0f);
    // The cap keeps an infinite width from reaching the cast to int, which could not hold it.
    return std::max(1, static_cast<int>(std::min(fitting, 1000.0f)));
}

// As large as its children need. Given room beyond that, a column of texts wraps them in it.
Vector2 LayoutGroup::PreferredSize(float width) const
{
    const std::vector<LayoutRect*> children = Children();
    const Vector2 around{padding.x + padding.z, padding.y + padding.w};
    if (children.empty())
        return around;
    const float room = width - around.x;
    const auto count = static_cast<int>(children.size());
    if (direction == LayoutDirection::Grid) {
        const int across = std::min(ColumnsIn(room), count);
        // Rounded up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
        const int down = (count + across - 1) / across;
        // Counts a gap after every cell and then takes the last one off again.
        return around + Vector2{across * (cellSize.x + spacing.x), down * (cellSize.y + spacing.y)} - spacing;
    }
    const bool isRow = direction == LayoutDirection::Horizontal;
    // With an infinite room there is nothing to share, so 0 tells SizeOf to let the child choose.
    // Otherwise 3 children in a row of 320 with gaps of 10 get 100 each.
    const float given = !sharesWidth || std::isinf(room) ? 0 : isRow ? (room - spacing.x * (count - 1)) / count : room;
    Vector2 size = isRow ? Vector2{spacing.x * (count - 1), 0} : Vector2{0, spacing.y * (count - 1)};
    for (const LayoutRect* child : children) {
        const Vector2 one = SizeOf(*child, room, given);
        size =
            isRow ? Vector2{size.x + one.x, std::max(size.y, one.y)} : Vector2{std::max(size.x, one.x), size.y + one.y};
    }
    return size + around;
}

void LayoutGroup::Arrange()
{
    const std::vector<LayoutRect*> children = Children();
    const auto* rect = Object().GetComponent<LayoutRect>();
    if (children.empty() || !rect)
        return;
    const Vector2 whole = rect->Size();
    const Vector2 room{whole.x - padding.x - padding.z, whole.y - padding.y - padding.w};
    const auto count = static_cast<float>(children.size());
    const Vector2 share = ShareOf(alignment);
    const bool isRow = direction == LayoutDirection::Horizontal;
    const bool isGrid = direction == LayoutDirection::Grid;

    std::vector<Vector2> sizes;
    Vector2 used; // By all children, without the padding.
    if (isGrid) {
        used = PreferredSize(whole.x) - Vector2{padding.x + padding.z, padding.y + padding.w};
        sizes.assign(children.size(), cellSize);
    } else {
        const float width = !sharesWidth ? 0 : isRow ? (room.x - spacing.x * (count - 1)) / count : room.x;
        const float height = !sharesHeight ? 0 : isRow ? room.y : (room.y - spacing.y * (count - 1)) / count;
        for (const LayoutRect* child : children) {
            Vector2 size = SizeOf(*child, room.x, width);
            if (height > 0)
                size.y = height;
            sizes.push_back(size);
            used += size;
        }
        // Adds up along both axes, but only the sum along the row or column is read below; across
        // it each child is aligned by its own size.
        used += spacing * (count - 1);
    }

    const int across = isGrid ? ColumnsIn(room.x) : isRow ? static_cast<int>(children.size()) : 1;
    const float left = padding.x + (room.x - used.x) * share.x;
    // With a height of 200, padding of 10 above and below, 100 used and a middle alignment, the
    // top lies at 200 - 10 - 80 * 0.5 = 150 and the block reaches down to 50.
    Vector2 corner{left, whole.y - padding.w - (room.y - used.y) * (1 - share.y)}; // Upper left one of the next child.
    for (std::size_t i = 0; i < children.size(); i++) {
        const Vector2 size = sizes[i];
        const float x = isRow || isGrid ? corner.x : padding.x + (room.x - size.x) * share.x;
        const float top = isRow ? padding.y + (room.y - size.y) * share.y + size.y : corner.y;
        children[i]->PutAt({x, top - size.y, size.x, size.y});
        // In a column across is 1, so every child ends a row and the next one goes below it.
        const bool endsRow = static_cast<int>(i + 1) % across == 0;
        corner =
            endsRow ? Vector2{left, corner.y - size.y - spacing.y} : Vector2{corner.x + size.x + spacing.x, corner.y};
    }
}

void LayoutGroup::Join(CanvasNode& node)
{
    node.layout = this;
}

bool LayoutGroup::TakeChange()
{
    // Compares only the LayoutRules part; changes of the children are not seen here.
    const bool hasChanged = seen != *this;
    seen = *this;
    return hasChanged;
}

} // namespace Engine
