/*
 * Reports a finger's way from the point where it came down, as a vector no longer than 1 before
 * the multiplier. The handle jumps to that point, and a joystick inside is passed the same press,
 * drag and release, for which it keeps a grip of its own. Release undoes all of this, whether the
 * finger lifts or the zone is disabled.
 */
#include "Game/Town/Shell/Controls/UIVirtualTouchZone.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Controls/StickOutput.h"

void UIVirtualTouchZone::OnStart()
{
    if (!handleRect)
        return;
    // Must be read before the first press moves the handle, since Release puts it back here.
    initHandlePosition = handleRect->AnchoredPosition();
    handleRect->Object().SetActive(dontDisableHandle);
}

void UIVirtualTouchZone::OnPointerDown(PointerEvent& event)
{
    // The container is checked first, so that a zone without one does not take the grip.
    if (!containerRect || !grip.Take(event))
        return;
    event.usesThreshold = false;
    pointerDownPosition = containerRect->ToLocalPoint(event.position);
    // Done before the joystick hears of the press, so that one placed within the handle is already
    // shown and in its new place.
    PlaceHandle(pointerDownPosition, true);
    if (joystickInside)
        joystickInside->OnPointerDown(event);
}

void UIVirtualTouchZone::OnDrag(PointerEvent& event)
{
    if (!grip.IsOf(event) || !containerRect)
        return;
    const Vector2 way = containerRect->ToLocalPoint(event.position) - pointerDownPosition;
    // A way of (0.3, 0) stays as it is, while (3, 4) with its length of 5 becomes (0.6, 0.8).
    touchZoneOutputEvent.Raise(StickOutput(*this, Shortened(way)));
    if (joystickInside)
        joystickInside->OnDrag(event);
}

void UIVirtualTouchZone::OnPointerUp(PointerEvent& event)
{
    if (grip.IsOf(event))
        Release();
}

void UIVirtualTouchZone::Release()
{
    if (!grip.LetGo())
        return;
    touchZoneOutputEvent.Raise({});
    PlaceHandle(initHandlePosition, dontDisableHandle);
    // If hiding the handle has already disabled the joystick, it has released itself, and this
    // call finds its grip empty.
    if (joystickInside)
        joystickInside->Release();
}

void UIVirtualTouchZone::PlaceHandle(Vector2 place, bool isShown)
{
    if (!handleRect)
        return;
    handleRect->Object().SetActive(isShown);
    handleRect->SetAnchoredPosition(place);
}

void DescribeUIVirtualTouchZone(Engine::Types& types)
{
    types.Add<UIVirtualTouchZone>("UIVirtualTouchZone")
        .Base<Component>()
        .Field("containerRect", &UIVirtualTouchZone::containerRect)
        .Field("handleRect", &UIVirtualTouchZone::handleRect)
        .Field("dontDisableHandle", &UIVirtualTouchZone::dontDisableHandle)
        .Field("magnitudeMultiplier", &UIVirtualTouchZone::magnitudeMultiplier)
        .Field("invertXOutputValue", &UIVirtualTouchZone::invertXOutputValue)
        .Field("invertYOutputValue", &UIVirtualTouchZone::invertYOutputValue)
        .Field("touchZoneOutputEvent", &UIVirtualTouchZone::touchZoneOutputEvent)
        .Field("joystickInside", &UIVirtualTouchZone::joystickInside);
}
