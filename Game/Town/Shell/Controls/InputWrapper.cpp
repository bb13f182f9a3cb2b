/*
 * Answers questions about keys, mouse and fingers from the input of the current frame and stores
 * nothing between calls. For the pointer, FirstTouch decides whether a finger or the mouse
 * answers; position, movement and left button all ask it, so they agree within a frame. A finger
 * that has just lifted is still in the list of touches: touchCount and GetTouch pass over it,
 * while GetMouseButtonUp depends on it.
 */
#include "Game/Town/Shell/Controls/InputWrapper.h"

#include "Game/Base/Names.h"
#include <algorithm>

namespace {

bool IsInUse(MouseButton button)
{
    // The release counts as use, so that in its frame the mouse still answers and GetMouseButtonUp
    // can report it.
    return Input::IsHeld(button) || Input::WasPressed(button) || Input::WasReleased(button);
}

// The finger that stands for this button; none while the mouse itself is in use.
const Engine::Touch* FirstTouch(MouseButton button = MouseButton::Left)
{
    constexpr MouseButton buttons[] = {MouseButton::Left, MouseButton::Right, MouseButton::Middle};
    // Any of the three buttons in use silences the finger, even if only the left one is asked
    // about. Right and middle never have a finger.
    if (button != MouseButton::Left || Input::Touches().empty() || std::ranges::any_of(buttons, IsInUse))
        return nullptr;
    // May be a finger that has just lifted; that is how its release is seen.
    return &Input::Touches().front();
}

bool IsOver(const Engine::Touch& touch)
{
    return touch.phase == Engine::TouchPhase::Ended || touch.phase == Engine::TouchPhase::Cancelled;
}

// A press shorter than a frame counts for a whole one.
bool IsUsed(Key key)
{
    return Input::IsHeld(key) || Input::WasPressed(key);
}

float Axis(Key negative, Key otherNegative, Key positive, Key otherPositive)
{
    const bool back = IsUsed(negative) || IsUsed(otherNegative);
    const bool ahead = IsUsed(positive) || IsUsed(otherPositive);
    // Opposite keys cancel out: A and D together give 1 - 1 = 0. D and the right arrow together
    // still give 1.
    return static_cast<float>(ahead) - static_cast<float>(back);
}

bool AnyKey(bool (*question)(Key))
{
    // Starts at 1, so the value 0 is not asked about; Count is the end and no key.
    for (int key = 1; key < static_cast<int>(Key::Count); key++) {
        if (question(static_cast<Key>(key)))
            return true;
    }
    return false;
}

} // namespace

int InputWrapper::touchCount()
{
    // IsOver is the projection here: the touches for which it gives false are counted.
    return static_cast<int>(std::ranges::count(Input::Touches(), false, IsOver));
}

Engine::Touch InputWrapper::GetTouch(int index)
{
    for (const Engine::Touch& touch : Input::Touches()) {
        // The index goes down only at fingers that are down. With one lifted and two down, index 1
        // skips the first, drops to 0 at the second and returns the third. A negative index
        // matches none.
        if (!IsOver(touch) && index-- == 0)
            return touch;
    }
    return {.id = -1};
}

Vector2 InputWrapper::mousePosition()
{
    const Engine::Touch* touch = FirstTouch();
    return touch ? touch->position : Input::MousePosition();
}

Vector2 InputWrapper::GetMouseDelta()
{
    const Engine::Touch* touch = FirstTouch();
    return touch ? touch->movement : Input::MouseMovement();
}

Vector2 InputWrapper::mouseScrollDelta()
{
    if (touchCount() < 2)
        return Input::Wheel();
    const Engine::Touch one = GetTouch(0);
    const Engine::Touch other = GetTouch(1);
    // A finger that has just come down has no earlier place to compare with, and would make the
    // wheel jump.
    if (one.phase == Engine::TouchPhase::Began || other.phase == Engine::TouchPhase::Began)
        return {};
    // Taking away the movement gives the places of the last frame. Fingers that were 200 apart and
    // are now 250 apart turn the wheel by 50 * 0.01 = 0.5.
    const float before = Distance(one.position - one.movement, other.position - other.movement);
    constexpr float stepsPerPixel = 0.01f;
    return {0, (Distance(one.position, other.position) - before) * stepsPerPixel};
}

bool InputWrapper::GetMouseButtonDown(MouseButton button)
{
    const Engine::Touch* touch = FirstTouch(button);
    return touch ? touch->phase == Engine::TouchPhase::Began : Input::WasPressed(button);
}

bool InputWrapper::GetMouseButton(MouseButton button)
{
    const Engine::Touch* touch = FirstTouch(button);
    return touch ? !IsOver(*touch) : Input::IsHeld(button);
}

bool InputWrapper::GetMouseButtonUp(MouseButton button)
{
    const Engine::Touch* touch = FirstTouch(button);
    // A cancelled touch counts as a release too, so a press does not stay open.
    return touch ? IsOver(*touch) : Input::WasReleased(button);
}

float InputWrapper::GetAxis(std::string_view name)
{
    if (name == "Horizontal")
        return Axis(Key::A, Key::Left, Key::D, Key::Right);
    if (name == "Vertical")
        return Axis(Key::S, Key::Down, Key::W, Key::Up);
    if (name == "Mouse X")
        return GetMouseDelta().x;
    if (name == "Mouse Y")
        return GetMouseDelta().y;
    if (name == "Mouse ScrollWheel")
        return mouseScrollDelta().y;
    return 0;
}

bool InputWrapper::anyKey()
{
    return AnyKey(&Input::IsHeld);
}

bool InputWrapper::anyKeyDown()
{
    return AnyKey(&Input::WasPressed);
}

bool InputWrapper::anyKeyUp()
{
    return AnyKey(&Input::WasReleased);
}
