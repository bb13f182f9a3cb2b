/*
 * Turns a drag within a container into a vector for the scene's events, and moves a handle to
 * match. The pointer that takes the grip in OnPointerDown is the only one that OnDrag and
 * OnPointerUp heed, until Release sends a zero vector and centres the handle. Besides this, the
 * handle waves as a tutorial; the first touch or the end of the tutorial step stops it and stores
 * that it is completed.
 */
#include "Game/Town/Shell/Controls/UIVirtualJoystick.h"

#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Controls/StickOutput.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <cmath>

namespace {

// The one key serves all joysticks, so completing the tutorial on one completes it for the others.
// Another key would bring the tutorial back for those who have done it.
constexpr const char* TutorialCompletedKey = "Tutorial_UIVirtualJoystick_Completed";

} // namespace

bool UIVirtualJoystick::TutorialCompleted()
{
    return Preferences::GetInt(TutorialCompletedKey) == 1;
}

void UIVirtualJoystick::SetTutorialCompleted(bool value)
{
    Preferences::SetInt(TutorialCompletedKey, value);
}

void UIVirtualJoystick::OnTutorialStepStart(const TutorialStep& step)
{
    if (step.name == TutorialStep::UseJoystick)
        ShowJoystickAnimation();
}

void UIVirtualJoystick::OnTutorialStepEnd(const TutorialStep& step)
{
    if (step.name == TutorialStep::UseJoystick)
        HideJoystickAnimation();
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
    // Leaves the content as it is, neither shown nor hidden.
    if (GameManager::DisableTutorials())
        return;
    const bool isCompleted = TutorialCompleted();
    if (showTutorialOnStart && !isCompleted)
        ShowJoystickAnimation();
    // The content depends only on completion; showTutorialOnStart decides about the waving alone.
    ShowContent(!isCompleted);
}

void UIVirtualJoystick::HideJoystickAnimation()
{
    CompleteTutorial();
    // A held handle stays with its finger; otherwise it is brought back from wherever the wave
    // left it.
    if (!grip.IsHeld())
        MoveHandle({});
}

void UIVirtualJoystick::CompleteTutorial()
{
    isHandleWaving = false;
    ShowContent(false);
    // Each press comes through here, but the preference is written only the first time.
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
    // Swings between 0 and 200, whatever joystickRange is: 100 + 100 * 1 at the top, 100 - 100 at
    // the bottom.
    if (isHandleWaving)
        MoveHandle({0, 100 + 100 * static_cast<float>(std::cos(4 * Clock::Time()))});
}

void UIVirtualJoystick::OnPointerDown(PointerEvent& event)
{
    if (!grip.Take(event))
        return;
    // Lets the drag begin with the smallest movement instead of after a certain distance.
    event.usesThreshold = false;
    // A press away from the middle tilts the stick at once. The grip must be taken before, as
    // OnDrag ignores other pointers.
    OnDrag(event);
    onPointerDownEvent.Raise();
    // Stops the wave, or OnUpdate would pull the handle away from the finger.
    CompleteTutorial();
}

void UIVirtualJoystick::OnDrag(PointerEvent& event)
{
    const Vector2 size = containerRect ? containerRect->Size() : Vector2();
    // An empty container would make the division below fail.
    if (!grip.IsOf(event) || size.x <= 0 || size.y <= 0)
        return;
    constexpr float sensitivity = 2.5f;
    const Vector2 point = containerRect->ToLocalPoint(event.position);
    // In a container 200 wide, a point 40 right of the middle gives 40 / 200 * 2.5 = 0.5, and with
    // a range of 50 the handle moves 25.
    const Vector2 tilt = Vector2{point.x / size.x, point.y / size.y} * sensitivity;
    // The vector goes out at its full length; only the handle is kept within its range.
    joystickOutputEvent.Raise(StickOutput(*this, tilt));
    MoveHandle(Shortened(tilt) * joystickRange);
}

void UIVirtualJoystick::OnPointerUp(PointerEvent& event)
{
    if (grip.IsOf(event))
        Release();
}

void UIVirtualJoystick::Release()
{
    // Release also comes from OnDisabled and from a touch zone around the stick, perhaps when
    // nobody holds it.
    if (!grip.LetGo())
        return;
    joystickOutputEvent.Raise({});
    MoveHandle({});
    onPointerUpEvent.Raise();
}

void UIVirtualJoystick::MoveHandle(Vector2 place)
{
    if (handleRect)
        handleRect->SetAnchoredPosition(place);
}

void DescribeUIVirtualJoystick(Engine::Types& types)
{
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
}
