/*
 * Recognises a stroke through the corners of the screen. Each call of Follow takes the position of
 * the first finger or the mouse, turns it into a corner and notes it in passed when it differs
 * from the last one. The end of that list is then compared with the wanted sequence, so the state
 * between frames is the list, the position and the finger's id.
 */
#include "Core/Application/CornerStroke.h"

#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"

#include <algorithm>
#include <utility>

namespace Halvern::Utility {
namespace {

// All in parts of the screen.
ScreenCorner CornerAt(float x, float y, float size)
{
    // y grows upwards. With a size of 0.2, the point 0.1, 0.9 is the top left corner and 0.5, 0.9
    // is none.
    const bool isTop = y >= 1 - size;
    if (!isTop && y > size)
        return ScreenCorner::None;
    if (x <= size)
        return isTop ? ScreenCorner::TopLeft : ScreenCorner::BottomLeft;
    return x >= 1 - size ? (isTop ? ScreenCorner::TopRight : ScreenCorner::BottomRight) : ScreenCorner::None;
}

} // namespace

bool CornerStroke::Follow(const std::vector<ScreenCorner>& sequence, float cornerSize)
{
    using Engine::Input;
    const Engine::Touch* finger = Input::Touches().empty() ? nullptr : &Input::Touches().front();
    if (!finger && !Input::IsHeld(Engine::MouseButton::Left))
        return false;
    bool begins = Input::WasPressed(Engine::MouseButton::Left);
    // The exchange stands first so that the id is remembered in every case, also when the phase
    // alone would tell of a new touch.
    if (finger)
        begins = std::exchange(fingerId, finger->id) != finger->id || finger->phase == Engine::TouchPhase::Began;
    if (begins)
        passed.clear();

    // A mouse that the game has captured has no position: its movements add up, as far as the edges of the screen.
    if (finger)
        position = finger->position;
    else if (begins || !Input::IsMouseCaptured())
        position = Input::MousePosition();
    else
        position += Input::MouseMovement();
    const auto width = static_cast<float>(Engine::Display::Screen().width);
    const auto height = static_cast<float>(Engine::Display::Screen().height);
    position = {std::clamp(position.x, 0.0f, width), std::clamp(position.y, 0.0f, height)};

    const ScreenCorner corner = CornerAt(position.x / width, position.y / height, cornerSize);
    // Resting in one corner adds nothing, so the list grows only with changes.
    if (!passed.empty() && passed.back() == corner)
        return false;
    passed.push_back(corner);
    auto due = sequence.rbegin();
    // Compares from the end backwards. A None on the way is skipped unless it is due itself, but a
    // wrong corner ends the search. For TopLeft, TopRight, the path BottomLeft, TopLeft, None,
    // TopRight fits: both are found before BottomLeft is looked at.
    for (auto latest = passed.rbegin(); latest != passed.rend() && due != sequence.rend(); latest++) {
        if (*latest == *due)
            due++;
        else if (*latest != ScreenCorner::None)
            return false;
    }
    if (sequence.empty() || due != sequence.rend())
        return false;
    // Without this, the corners already used could count towards the next match.
    passed.clear();
    return true;
}

} // namespace Halvern::Utility
