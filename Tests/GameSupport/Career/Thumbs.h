#pragma once

#include "DrivingKeys.h"
#include "Engine/Input/Input.h"

#include <map>
#include <set>

// How the scripted player does by touch what he would do by keys: the left thumb holds stick or wheel, the right one
// the button that bears the key.
class Thumbs {
public:
    // Where the left one comes down, from the middle of stick or wheel; (1, 1) is the upper right corner.
    explicit Thumbs(Vector2 grip)
        : grip(grip)
    {
    }

    // Down until the next frame.
    void Tap(Vector2 screenPoint) { wanted.emplace(TapId, screenPoint); }
    // Once before each frame. What is not asked for again is let go.
    void Do(DrivingKeys::Steering steering, const std::set<Key>& keys);

private:
    static constexpr int Left = 0;
    static constexpr int GearId = 1;
    static constexpr int TapId = 2;
    static constexpr int FirstKeyId = 10;

    void Steer(DrivingKeys::Steering steering);
    void Press(Key key);

    Vector2 grip;
    Ref<SceneObject> control; // Under the left one.
    Vector2 begun;
    Vector2 way; // Units of the canvas that it has slid.
    std::map<int, Vector2> wanted;
    std::map<int, Vector2> held;
};
