/*
 * Collects what the scripted player wants during a frame and turns it into input when Commit is
 * called. Send compares the wishes with what is already held, so a key asked for in every frame is
 * pressed once and let go when it is no longer asked for.
 */
#include "Career/Hands.h"

#include "Engine/Canvas/Pointer.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "ScreenWorld.h"

namespace {

constexpr double Moment = 0.4; // Seconds.

template<class Control>
void Send(std::set<Control>& wanted, std::set<Control>& held)
{
    for (const Control control : held) {
        if (!wanted.contains(control))
            Input::Release(control);
    }
    for (const Control control : wanted) {
        if (!held.contains(control))
            Input::Press(control);
    }
    // Emptying wanted makes each wish last for one Commit only.
    held = std::exchange(wanted, {});
}

} // namespace

void Hands::TurnView(Vector2 degrees)
{
    constexpr float degreesPerPixel = 0.15f;
    // 15 degrees make 100 pixels.
    Input::MoveMouseBy(degrees / degreesPerPixel);
}

void Hands::Tap(Key key)
{
    Hold(key);
    Rest(Moment);
}

bool Hands::TapIfOffered(Key key)
{
    if (!KeyCap::IsOffered(key))
        return false;
    Tap(key);
    return true;
}

bool Hands::Click(const SceneObject& control)
{
    const Vector2 middle = ScreenWorld::MiddleOf(control);
    const SceneObject* onTop = Engine::Pointer::ObjectAt(middle);
    // Accepts a hit on a part of the control, such as its label, but not on something lying over
    // it.
    if (!onTop || !onTop->IsBelow(control))
        return false;
    Rest(Moment);
    if (thumbs) {
        thumbs->Tap(middle);
        return true;
    }
    Input::MoveMouse(middle);
    Hold(MouseButton::Left);
    return true;
}

void Hands::Commit()
{
    if (thumbs) {
        std::set<Key> back;
        // Escape stays in keys and goes through Send below; every other key is handed to the
        // thumbs.
        if (keys.erase(Key::Escape) > 0)
            back.insert(Key::Escape);
        thumbs->Do(std::exchange(steering, {}), std::exchange(keys, std::move(back)));
    } else {
        DrivingKeys::Hold(std::exchange(steering, {}));
    }
    Send(keys, heldKeys);
    Send(buttons, heldButtons);
}
