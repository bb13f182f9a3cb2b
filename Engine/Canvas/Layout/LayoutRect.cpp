#include "Engine/Canvas/Layout/LayoutRect.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Types/Types.h"

#include <limits>

namespace Engine {

void DescribeLayoutRect(Types& types)
{
    types.Add<LayoutRect>("LayoutRect")
        .Base<Component>()
        .Field("anchorMin", &LayoutRect::anchorMin)
        .Field("anchorMax", &LayoutRect::anchorMax)
        .Field("pivot", &LayoutRect::pivot)
        .Field("anchoredPosition", &LayoutRect::anchoredPosition)
        .Field("sizeDelta", &LayoutRect::sizeDelta)
        .Field("fitsWidth", &LayoutRect::fitsWidth)
        .Field("fitsHeight", &LayoutRect::fitsHeight)
        .Field("ignoresLayout", &LayoutRect::ignoresLayout);
}

void LayoutRect::SetAnchors(Vector2 minimum, Vector2 maximum)
{
    if (anchorMin == minimum && anchorMax == maximum)
        return;
    AnchoredPosition();
    anchorMin = minimum;
    anchorMax = maximum;
    Place();
}

void LayoutRect::SetPivot(Vector2 value)
{
    AnchoredPosition();
    pivot = value;
    Place();
}

Vector2 LayoutRect::AnchoredPosition() const
{
    if (!isPlaced)
        return anchoredPosition;
    const Vector3 local = Object().LocalPosition();
    const Vector2 now{local.x, local.y};
    if (now != placed) {
        anchoredPosition += now - placed;
        placed = now;
    }
    return anchoredPosition;
}

void LayoutRect::SetAnchoredPosition(Vector2 value)
{
    anchoredPosition = value;
    Place();
}

void LayoutRect::SetSizeDelta(Vector2 value)
{
    AnchoredPosition();
    sizeDelta = value;
    Place();
}

void LayoutRect::SetOffsets(Vector2 minimum, Vector2 maximum)
{
    if (OffsetMin() == minimum && OffsetMax() == maximum)
        return;
    sizeDelta = maximum - minimum;
    anchoredPosition = minimum + pivot * sizeDelta;
    Place();
}

void LayoutRect::Fill()
{
    anchorMin = Vector2::Zero();
    anchorMax = Vector2::One();
    SetOffsets({}, {});
}

Vector2 LayoutRect::Size() const
{
    if (anchorMin == anchorMax)
        return sizeDelta;
    const LayoutRect* parent = ParentRect();
    return parent ? sizeDelta + (anchorMax - anchorMin) * parent->Size() : sizeDelta;
}

void LayoutRect::SetSize(Vector2 value)
{
    const Vector2 size = Size();
    if (size != value)
        SetSizeDelta(sizeDelta + value - size);
}

Rect LayoutRect::Rectangle() const
{
    const Vector2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vector2 LayoutRect::ToLocalPoint(Vector2 screenPoint) const
{
    const Vector3 point = Object().ToLocal({screenPoint.x, screenPoint.y, Object().Position().z});
    return {point.x, point.y};
}

bool LayoutRect::Contains(Vector2 screenPoint) const
{
    const Vector3 scale = Object().Scale();
    return scale.x != 0 && scale.y != 0 && Rectangle().Contains(ToLocalPoint(screenPoint));
}

Vector2 LayoutRect::PreferredSize(float width) const
{
    const CanvasNode node(Object());
    if (node.layout)
        return node.layout->PreferredSize(width);
    return node.graphic ? node.graphic->PreferredSize(width) : Size();
}

void LayoutRect::OnWake()
{
    Place();
}

void LayoutRect::Join(CanvasNode& node)
{
    node.rect = this;
}

bool LayoutRect::TakeChange()
{
    const bool hasChanged = isChanged || seenPose != Object().PoseVersion();
    isChanged = false;
    seenPose = Object().PoseVersion();
    return hasChanged;
}

LayoutRect* LayoutRect::ParentRect() const
{
    const SceneObject* parent = Object().Parent();
    return parent ? parent->GetComponent<LayoutRect>() : nullptr;
}

Vector2 LayoutRect::AnchorPoint() const
{
    const LayoutRect* parent = ParentRect();
    if (!parent)
        return {};
    const Rect area = parent->Rectangle();
    const Vector2 share = anchorMin + (anchorMax - anchorMin) * pivot;
    return {area.x + area.width * share.x, area.y + area.height * share.y};
}

void LayoutRect::Place()
{
    isChanged = true;
    isPlaced = true;
    placed = AnchorPoint() + anchoredPosition;
    const Vector3 local = Object().LocalPosition();
    if (local.x != placed.x || local.y != placed.y)
        Object().SetLocalPosition({placed.x, placed.y, local.z});
}

void LayoutRect::Fit()
{
    Vector2 size = Size();
    if (fitsWidth)
        size.x = PreferredSize(std::numeric_limits<float>::infinity()).x;
    if (fitsHeight)
        size.y = PreferredSize(size.x).y;
    SetSize(size);
}

void LayoutRect::PutAt(const Rect& place)
{
    anchorMin = anchorMax = Vector2::Zero();
    sizeDelta = {place.width, place.height};
    anchoredPosition = Vector2{place.x, place.y} + pivot * sizeDelta;
    Place();
}

} // namespace Engine
