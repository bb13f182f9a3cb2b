/*
 * Turns pointer events into a pressed flag and a count of pointers, from which OnUpdate picks a
 * tint and fades the graphic towards it. Whether a control answers depends on its own switch, its
 * being active and the groups above; derived controls ask this before they act.
 */
#include "Engine/Canvas/Controls/Selectable.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Engine {

void DescribeSelectable(Types& types)
{
    types.Add<Selectable>("Selectable")
        .Base<Component>()
        .Field("isInteractable", &Selectable::isInteractable)
        .Field("tinted", &Selectable::tinted)
        .Field("highlightedTint", &Selectable::highlightedTint)
        .Field("pressedTint", &Selectable::pressedTint)
        .Field("disabledTint", &Selectable::disabledTint)
        .Field("fadeSeconds", &Selectable::fadeSeconds);
}

bool Selectable::IsInteractable() const
{
    return isInteractable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Object());
}

void Selectable::OnWake()
{
    if (!tinted)
        tinted = Object().GetComponent<Graphic>();
}

void Selectable::OnUpdate()
{
    if (!tinted)
        return;
    // The default colour stays for a control at rest, and for one that is locked by a group alone.
    Color wanted;
    const bool looksPressed = isPressed || Clock::RealTime() < pressShownUntil;
    // Only its own switch greys it: a group is locked for every transition of its window.
    if (!isInteractable)
        wanted = disabledTint;
    else if ((looksPressed || pointersOver > 0) && IsInteractable())
        wanted = looksPressed ? pressedTint : highlightedTint;
    if (tinted->tint == wanted)
        return;
    // The most a channel may change in this frame. With 0.1 seconds to fade and a frame of 0.02 it
    // is 0.2, so going from 1 to 0.75 takes two frames.
    const float step = fadeSeconds > 0 ? Clock::UnscaledFrameTime() / fadeSeconds : 1;
    Color& tint = tinted->tint;
    tint = {MoveTowards(tint.r, wanted.r, step), MoveTowards(tint.g, wanted.g, step),
        MoveTowards(tint.b, wanted.b, step), MoveTowards(tint.a, wanted.a, step)};
}

void Selectable::OnDisabled()
{
    // A control switched on again starts at rest. The tint is reset at once, as no update fades it
    // while disabled.
    isPressed = false;
    pointersOver = 0;
    pressShownUntil = 0;
    if (tinted)
        tinted->tint = Color();
}

void Selectable::OnPointerDown(PointerEvent& event)
{
    // Or-ed, so that pressing another button does not undo the left one.
    isPressed |= event.button == MouseButton::Left;
}

void Selectable::OnPointerUp(PointerEvent&)
{
    isPressed = false;
}

void Selectable::OnPointerEnter(PointerEvent&)
{
    pointersOver++;
}

void Selectable::OnPointerExit(PointerEvent&)
{
    // An exit may follow OnDisabled, which has already set the count to 0.
    pointersOver = std::max(0, pointersOver - 1);
}

void Selectable::ShowPress()
{
    pressShownUntil = Clock::RealTime() + fadeSeconds;
}

} // namespace Engine
