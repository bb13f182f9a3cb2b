/*
 * Turns fingers on the screen into output events for a button, a joystick and a touch zone. All
 * three set isHeld on the press, and Release clears it and sends the resting value once. The
 * joystick measures from the middle of its own pad and the zone from where the finger landed; a
 * zone can pass its pointer events on to a joystick inside it. The joystick also shows a tutorial
 * until its first press, which is remembered in the preferences.
 */
#include "Game/Shell/Controls/VirtualControls.h"

#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/World/GameManager.h"

#include <cmath>
#include <utility>

using namespace Engine;

namespace {

// Names the entry in the stored preferences; with another string, players who are done would see
// the tutorial again.
constexpr const char* TutorialCompletedKey = "Tutorial_UIVirtualJoystick_Completed";

Vector2 Shortened(Vector2 vector)
{
    // Cuts long vectors to length 1 and leaves shorter ones, so that a slight tilt stays slight:
    // (3, 4) becomes (0.6, 0.8), (0.3, 0.4) stays. Zero is not normalized either.
    return vector.SquaredLength() > 1 ? vector.Normalized() : vector;
}

// A template, because joystick and zone both have these fields and each brings its own values.
template<class Control>
Vector3 Output(const Control& control, Vector2 value)
{
    // Inverts first and scales after: (0.5, -1) with y inverted and a multiplier of 2 gives (1, 2,
    // 0).
    return Vector3{control.invertXOutputValue ? -value.x : value.x, control.invertYOutputValue ? -value.y : value.y, 0}
    * control.magnitudeMultiplier;
}

} // namespace

void UIVirtualButton::OnPointerDown(PointerEvent&)
{
    isHeld = true;
    buttonStateOutputEvent.Raise(true);
}

void UIVirtualButton::Release()
{
    // A second release, or one without a press, raises nothing.
    if (std::exchange(isHeld, false))
        buttonStateOutputEvent.Raise(false);
}

bool UIVirtualJoystick::TutorialCompleted()
{
    return Preferences::GetInt(TutorialCompletedKey) == 1;
}

void UIVirtualJoystick::SetTutorialCompleted(bool value)
{
    Preferences::SetInt(TutorialCompletedKey, value);
}

void UIVirtualJoystick::OnStart()
{
    MoveHandle({});
    ShowTutorial();
    // Whether there are tutorials may be settled a moment later.
    CallLater(&UIVirtualJoystick::ShowTutorial, 1);
}

void UIVirtualJoystick::ShowTutorial()
{
    // Leaves the content just as the scene has it.
    if (GameManager::DisableTutorials)
        return;
    const bool isCompleted = TutorialCompleted();
    // The waving handle needs both conditions, but the content depends on completion alone.
    if (showTutorialOnStart && !isCompleted)
        ShowJoystickAnimation();
    ShowContent(!isCompleted);
}

void UIVirtualJoystick::HideJoystickAnimation()
{
    CompleteTutorial();
    // The wave stops wherever it was, so the handle is put back to the middle.
    MoveHandle({});
}

void UIVirtualJoystick::CompleteTutorial()
{
    // Otherwise OnUpdate would go on placing the handle and pull it away from the finger.
    isHandleWaving = false;
    ShowContent(false);
    // Runs at each press, but writes the preference only the first time.
    if (!TutorialCompleted())
        SetTutorialCompleted(true);
}

void UIVirtualJoystick::ShowContent(bool isShown) const
{
    for (const auto& object : tutorialContent) {
        if (object)
            object->SetActive(isShown);
    }
}

void UIVirtualJoystick::OnUpdate()
{
    // The handle swings between 0 and 200 above its middle, once in about 1.57 of the clock's
    // units: the cosine of 1 gives 200, that of -1 gives 0.
    if (isHandleWaving)
        MoveHandle({0, 100 + 100 * static_cast<float>(std::cos(4 * Clock::Time()))});
}

void UIVirtualJoystick::OnPointerDown(PointerEvent& event)
{
    // Set before OnDrag, which ignores a joystick that is not held.
    isHeld = true;
    // Without the threshold even the smallest movement counts as a drag.
    event.usesThreshold = false;
    // The press itself already tilts the stick, so a finger put down off the middle works without
    // moving.
    OnDrag(event);
    onPointerDownEvent.Raise();
    CompleteTutorial();
}

void UIVirtualJoystick::OnDrag(PointerEvent& event)
{
    const Vector2 size = containerRect ? containerRect->Size() : Vector2();
    // An empty or missing pad would lead to a division by zero below.
    if (!isHeld || size.x <= 0 || size.y <= 0)
        return;
    constexpr float sensitivity = 2.5f;
    const Vector2 point = containerRect->ToLocalPoint(event.position);
    // On a pad 200 wide, a point 40 to the right gives 40 / 200 * 2.5 = 0.5, and full tilt is
    // reached at 80.
    const Vector2 tilt = Vector2{point.x / size.x, point.y / size.y} * sensitivity;
    // The listeners get the tilt uncut, so it passes 1 near the edge: 100 of 200 gives 1.25. Only
    // the handle is kept within joystickRange.
    joystickOutputEvent.Raise(Output(*this, tilt));
    MoveHandle(Shortened(tilt) * joystickRange);
}

void UIVirtualJoystick::Release()
{
    if (!std::exchange(isHeld, false))
        return;
    // Listeners get the zero before they hear that the finger is up.
    joystickOutputEvent.Raise({});
    MoveHandle({});
    onPointerUpEvent.Raise();
}

void UIVirtualJoystick::MoveHandle(Vector2 place)
{
    if (handleRect)
        handleRect->SetAnchoredPosition(place);
}

void UIVirtualTouchZone::OnStart()
{
    if (!handleRect)
        return;
    // Kept before the first press moves the handle, since Release brings it back here.
    initHandlePosition = handleRect->AnchoredPosition();
    handleRect->Object().SetActive(dontDisableHandle);
}

void UIVirtualTouchZone::OnPointerDown(PointerEvent& event)
{
    // Without a container isHeld stays false, so the later drag and release do nothing either.
    if (!containerRect)
        return;
    isHeld = true;
    event.usesThreshold = false;
    // The landing point becomes the zero of the drag, wherever in the zone it is.
    pointerDownPosition = containerRect->ToLocalPoint(event.position);
    PlaceHandle(pointerDownPosition, true);
    // The joystick measures the same event by its own pad, so it may give an output at once, while
    // the zone waits for a drag.
    if (joystickInside)
        joystickInside->OnPointerDown(event);
}

void UIVirtualTouchZone::OnDrag(PointerEvent& event)
{
    if (!isHeld || !containerRect)
        return;
    // The way is not divided by the size of the zone. From a length of 1 on only the direction
    // counts: (30, 40) gives (0.6, 0.8) before inversion and multiplier.
    const Vector2 way = containerRect->ToLocalPoint(event.position) - pointerDownPosition;
    touchZoneOutputEvent.Raise(Output(*this, Shortened(way)));
    if (joystickInside)
        joystickInside->OnDrag(event);
}

void UIVirtualTouchZone::Release()
{
    if (!std::exchange(isHeld, false))
        return;
    touchZoneOutputEvent.Raise({});
    // Back to the place from OnStart, and hidden again unless dontDisableHandle keeps it in sight.
    PlaceHandle(initHandlePosition, dontDisableHandle);
    // The joystick checks its own isHeld, so this does nothing if it was let go before.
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

void DescribeVirtualControls(Types& types)
{
    // Fields are looked up by these strings, so they have to match what the scenes have saved.
    types.Add<UIVirtualButton>("UIVirtualButton")
        .Base<Component>()
        .Field("buttonStateOutputEvent", &UIVirtualButton::buttonStateOutputEvent)
        .Field("buttonClickOutputEvent", &UIVirtualButton::buttonClickOutputEvent);
    types.Add<UIVirtualJoystick>("UIVirtualJoystick")
        .Base<Component>()
        .Field("containerRect", &UIVirtualJoystick::containerRect)
        .Field("handleRect", &UIVirtualJoystick::handleRect)
        .Field("joystickRange", &UIVirtualJoystick::joystickRange)
        .Field("magnitudeMultiplier", &UIVirtualJoystick::magnitudeMultiplier)
        .Field("invertXOutputValue", &UIVirtualJoystick::invertXOutputValue)
        .Field("invertYOutputValue", &UIVirtualJoystick::invertYOutputValue)
        .Field("joystickOutputEvent", &UIVirtualJoystick::joystickOutputEvent)
        .Field("onPointerDownEvent", &UIVirtualJoystick::onPointerDownEvent)
        .Field("onPointerUpEvent", &UIVirtualJoystick::onPointerUpEvent)
        .Field("showTutorialOnStart", &UIVirtualJoystick::showTutorialOnStart)
        .Field("tutorialContent", &UIVirtualJoystick::tutorialContent);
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
