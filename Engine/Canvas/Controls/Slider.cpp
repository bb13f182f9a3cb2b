/*
 * Turns a place on the track into a value, and the value back into anchors for the fill and the
 * handle. Pointer events go through Follow to SetValue, which holds the value, shows it and raises
 * changed when it differs. Show also runs in each update, so changes to the range or direction
 * become visible without a call.
 */
#include "Engine/Canvas/Controls/Slider.h"

#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DescribeSlider(Types& types)
{
    types.AddEnumeration<SliderDirection>("SliderDirection",
        {{"LeftToRight", SliderDirection::LeftToRight}, {"RightToLeft", SliderDirection::RightToLeft},
            {"BottomToTop", SliderDirection::BottomToTop}, {"TopToBottom", SliderDirection::TopToBottom}});
    // The value is a plain field here, so a loaded one has not passed Hold until OnEnabled. The
    // cast picks the SetValue that tells listeners.
    types.Add<Slider>("Slider")
        .Base<Selectable>()
        .Field("minimum", &Slider::minimum)
        .Field("maximum", &Slider::maximum)
        .Field("takesWholeNumbers", &Slider::takesWholeNumbers)
        .Field("value", &Slider::value)
        .Field("direction", &Slider::direction)
        .Field("fill", &Slider::fill)
        .Field("handle", &Slider::handle)
        .Field("changed", &Slider::changed)
        .Operation("SetValue", static_cast<void (Slider::*)(float)>(&Slider::SetValue));
}

float Slider::Hold(float newValue) const
{
    // The two ends are sorted first because clamp needs the lower one first, while minimum may be
    // above maximum.
    const float held = std::clamp(newValue, std::min(minimum, maximum), std::max(minimum, maximum));
    return takesWholeNumbers ? std::round(held) : held;
}

void Slider::SetValue(float newValue, Notify notify)
{
    const float held = Hold(newValue);
    // Compared after holding: with whole numbers, a drag from 5.1 to 5.4 stays at 5 and raises
    // nothing.
    if (held == value)
        return;
    value = held;
    Show();
    if (notify == Notify::Yes)
        changed.Raise(value);
}

float Slider::Share() const
{
    return InverseLerp(minimum, maximum, value);
}

void Slider::OnEnabled()
{
    SetValue(value, Notify::No);
    // Needed as well, because SetValue returns early when the value was already held.
    Show();
}

void Slider::OnUpdate()
{
    Selectable::OnUpdate();
    Show();
}

void Slider::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    event.usesThreshold = false;
    grip = {};
    // A grabbed handle keeps its distance to the pointer and does not jump. A press elsewhere
    // brings the value to the pointer at once.
    if (handle && handle->Contains(event.position))
        grip = handle->ToLocalPoint(event.position);
    else
        Follow(event);
}

void Slider::OnDrag(PointerEvent& event)
{
    Follow(event);
}

void Slider::Follow(const PointerEvent& event)
{
    // The track is the parent of the moving part, since anchors are shares of the parent.
    const LayoutRect* moving = handle ? handle.Get() : fill.Get();
    const SceneObject* track = moving ? moving->Object().Parent() : nullptr;
    const auto* rect = track ? track->GetComponent<LayoutRect>() : nullptr;
    if (!rect || event.button != MouseButton::Left || !IsInteractable())
        return;
    const Rect area = rect->Rectangle();
    const Vector2 point = rect->ToLocalPoint(event.position) - grip;
    // On a track from -100 to 100, the point 50 is a share of 0.75. In a range of 0 to 10 that
    // gives 7.5, or 2.5 when reversed.
    const float share = IsUpright() ? InverseLerp(area.y, area.y + area.height, point.y)
                                    : InverseLerp(area.x, area.x + area.width, point.x);
    SetValue(Lerp(minimum, maximum, IsReversed() ? 1 - share : share));
}

void Slider::Show()
{
    const float share = IsReversed() ? 1 - Share() : Share();
    const auto hold = [this](LayoutRect* rect, float from, float to) {
        if (!rect)
            return;
        const Vector2 low = rect->AnchorMin();
        const Vector2 high = rect->AnchorMax();
        rect->SetAnchors(IsUpright() ? Vector2{low.x, from} : Vector2{from, low.y},
            IsUpright() ? Vector2{high.x, to} : Vector2{to, high.y});
    };
    // The fill grows from the end where the minimum lies. A share of 0.7 fills 0 to 0.7, or 0.3 to
    // 1 when reversed, with the handle at 0.7 or 0.3.
    hold(fill.Get(), IsReversed() ? share : 0, IsReversed() ? 1 : share);
    hold(handle.Get(), share, share);
}

} // namespace Engine
