#pragma once

#include "Career/Thumbs.h"

#include <optional>
#include <set>

// All that the scripted player can do to the game. What he does not ask for again in a frame is let go.
class Hands {
public:
    // From now on by touch alone; the back key is left. He cannot shoot so.
    void UseThumbs(Vector2 grip = {}) { thumbs.emplace(grip); }

    void Steer(DrivingKeys::Steering value) { steering = value; }
    void Hold(Key key) { keys.insert(key); }
    void Hold(MouseButton button) { buttons.insert(button); }
    // Degrees to the right and upwards, at the usual sensitivity. The right button must be held.
    void TurnView(Vector2 degrees);

    // These three take him a moment.
    void Tap(Key key);
    // Only while a control on the screen shows this key.
    bool TapIfOffered(Key key);
    // False, and nothing happens, while it is hidden or covered.
    bool Click(const SceneObject& control);

    void Rest(double seconds) { busyUntil = Clock::RealTime() + seconds; }
    bool AreBusy() const { return Clock::RealTime() < busyUntil; }

    // Once before each frame: sends what has changed.
    void Commit();

private:
    std::optional<Thumbs> thumbs;
    DrivingKeys::Steering steering;
    std::set<Key> keys;
    std::set<Key> heldKeys;
    std::set<MouseButton> buttons;
    std::set<MouseButton> heldButtons;
    double busyUntil = 0;
};
