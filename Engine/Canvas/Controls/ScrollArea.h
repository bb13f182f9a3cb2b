#pragma once

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/PointerEvents.h"

#include <optional>

namespace Engine {

// Shows a part of a larger rectangle below it, which can be dragged, thrown and moved with the wheel. Usually carries a
// ClipMask. It needs something that takes the pointer: a picture of its own, or the content.
class ScrollArea : public Component,
                   public IPointerDown,
                   public IBeginDrag,
                   public IDrag,
                   public IEndDrag,
                   public IScroll {
public:
    Ref<LayoutRect> content;
    bool isHorizontal = false;
    bool isVertical = true;
    float wheelStep = 60; // Units.

    // (0, 0): the content's lower left corner can be seen, (1, 1) its upper right one. 0 where there is nothing to
    // scroll.
    Vector2 Position() const;
    // Also while it is hidden or not laid out yet.
    void SetPosition(Vector2 value);

    void OnLateUpdate() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

private:
    const LayoutRect* View() const;
    // What the content reaches out of the view.
    Vector2 Hidden() const;
    void MoveBy(Vector2 units);
    void WatchSizes();
    void HoldInView();

    Vector2 velocity; // Units a second.
    bool isDragged = false;
    std::optional<Vector2> wishedPosition; // Until the content has been laid out.
    Ref<LayoutRect> watched;
    Subscriptions resizes;
};

} // namespace Engine
