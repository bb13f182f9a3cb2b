/*
 * Moves the content inside its parent's rectangle, the view. Drags, the wheel, throws and
 * SetPosition go through MoveBy, which stops at the edges and ends the speed there. OnLateUpdate
 * applies a waiting position once the canvas is laid out and carries a throw on. HoldInView puts
 * the content back when it or the view is resized.
 */
#include "Engine/Canvas/Controls/ScrollArea.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DescribeScrollArea(Types& types)
{
    types.Add<ScrollArea>("ScrollArea")
        .Base<Component>()
        .Field("content", &ScrollArea::content)
        .Field("isHorizontal", &ScrollArea::isHorizontal)
        .Field("isVertical", &ScrollArea::isVertical)
        .Field("wheelStep", &ScrollArea::wheelStep);
}

namespace {

// Of a thrown content's speed, what is left after a second.
constexpr float SpeedLeft = 0.05f;
constexpr float SlowestSpeed = 5;

} // namespace

const LayoutRect* ScrollArea::View() const
{
    const SceneObject* parent = content ? content->Object().Parent() : nullptr;
    return parent ? parent->GetComponent<LayoutRect>() : nullptr;
}

Vector2 ScrollArea::Hidden() const
{
    const LayoutRect* view = View();
    if (!view)
        return {};
    // A content 500 high in a view of 300 hides 200. A smaller content hides 0, which keeps that
    // axis from scrolling.
    const Vector2 size = content->Size() - view->Size();
    return {isHorizontal ? std::max(size.x, 0.0f) : 0, isVertical ? std::max(size.y, 0.0f) : 0};
}

Vector2 ScrollArea::Position() const
{
    const Vector2 hidden = Hidden();
    if (hidden == Vector2())
        return {};
    const Rect view = View()->Rectangle();
    const Rect area = content->Rectangle();
    const Vector3 pivot = content->Object().LocalPosition();
    // How far the content's lower left corner lies before the view's, as a share of what is
    // hidden: view at -150, content at -200 and 200 hidden give 50 / 200 = 0.25.
    return {hidden.x > 0 ? (view.x - area.x - pivot.x) / hidden.x : 0,
        hidden.y > 0 ? (view.y - area.y - pivot.y) / hidden.y : 0};
}

void ScrollArea::SetPosition(Vector2 value)
{
    velocity = {};
    // Sizes may still be old, so the wish is kept and applied again in OnLateUpdate.
    wishedPosition = value;
    MoveBy((Position() - value) * Hidden());
}

void ScrollArea::WatchSizes()
{
    watched = content;
    resizes.Clear();
    if (!View())
        return;
    for (LayoutRect* rect : {content.Get(), content->Object().Parent()->GetComponent<LayoutRect>()})
        rect->Resized().Subscribe(resizes, [this] { HoldInView(); });
}

void ScrollArea::HoldInView()
{
    if (!View())
        return;
    const Rect view = View()->Rectangle();
    const Rect area = content->Rectangle();
    const Vector3 pivot = content->Object().LocalPosition();
    const Vector2 corner{pivot.x + area.x - view.x, pivot.y + area.y - view.y};
    const Vector2 spare = View()->Size() - content->Size();
    // Spare is negative for a larger content: 300 - 500 lets the corner lie from -200 to 0. With
    // 100 to spare, a smaller content may rest anywhere from 0 to 100 across, but upright it is
    // held at 100, the top.
    const Vector2 held{isHorizontal ? std::clamp(corner.x, std::min(spare.x, 0.0f), std::max(spare.x, 0.0f)) : corner.x,
        isVertical ? std::clamp(corner.y, spare.y, std::max(spare.y, 0.0f)) : corner.y};
    if (held != corner)
        content->SetAnchoredPosition(content->AnchoredPosition() + held - corner);
}

void ScrollArea::MoveBy(Vector2 units)
{
    const Vector2 hidden = Hidden();
    const Vector2 before = Position() * hidden;
    // Content moved right or up hides less at its lower left. With 50 hidden there, a move by 80
    // ends at 0: the content moves by 50, and that axis loses its speed.
    const Vector2 after{std::clamp(before.x - units.x, 0.0f, hidden.x), std::clamp(before.y - units.y, 0.0f, hidden.y)};
    if (after != before)
        content->SetAnchoredPosition(content->AnchoredPosition() + before - after);
    // Stops at the edge.
    velocity = {after.x == before.x - units.x ? velocity.x : 0, after.y == before.y - units.y ? velocity.y : 0};
}

void ScrollArea::OnLateUpdate()
{
    if (watched != content)
        WatchSizes();
    if (Canvas* canvas = wishedPosition ? Canvas::Of(Object()) : nullptr) {
        const Vector2 wish = *wishedPosition;
        canvas->Refresh();
        SetPosition(wish);
        // Comes last, because SetPosition stores the wish again. Without a canvas the wish waits
        // for a later frame.
        wishedPosition.reset();
    }
    const float time = Clock::UnscaledFrameTime();
    if (velocity == Vector2())
        return;
    if (isDragged) {
        // A finger that rests before it lets go does not throw.
        velocity = Lerp(velocity, {}, 10 * time);
        return;
    }
    MoveBy(velocity * time);
    // The power makes the slowing independent of the frame rate: 1000 units a second become 50
    // after one second, in however many frames. SlowestSpeed ends what would otherwise creep on.
    velocity *= std::pow(SpeedLeft, time);
    if (velocity.Length() < SlowestSpeed)
        velocity = {};
}

void ScrollArea::OnPointerDown(PointerEvent&)
{
    velocity = {};
}

void ScrollArea::OnBeginDrag(PointerEvent&)
{
    isDragged = true;
}

void ScrollArea::OnDrag(PointerEvent& event)
{
    const Canvas* canvas = Canvas::Of(Object());
    if (!canvas)
        return;
    // From screen to canvas units: at a scale of 2, a movement of 20 is 10 units.
    const Vector2 movement = event.movement / canvas->Scale();
    const float time = Clock::UnscaledFrameTime();
    if (time > 0)
        velocity = Lerp(velocity, movement / time, 0.5f);
    // After the speed is set, so that reaching an edge can still clear it.
    MoveBy(movement);
}

void ScrollArea::OnEndDrag(PointerEvent&)
{
    isDragged = false;
}

void ScrollArea::OnScroll(PointerEvent& event)
{
    velocity = {};
    MoveBy({event.wheel.x * wheelStep, -event.wheel.y * wheelStep});
}

} // namespace Engine
