#pragma once

#include "Engine/Base/Vectors.h"

#include <functional>
#include <memory>
#include <vector>

namespace Engine {

class SceneObject;

enum class Ease { Linear, InOutSine, OutQuad, OutQuart, InBack, OutBack };

// The way from 0 to 1 in the time from 0 to 1. Those that go "back" overshoot a little.
float Apply(Ease ease, float time);

enum class TweenLoop { Restart, ToAndFro };

struct TweenOptions {
    static constexpr int Endless = -1;

    Ease ease = Ease::OutQuad; // Of each leg.
    int loops = 1;
    TweenLoop loop = TweenLoop::Restart;
    std::function<void()> onCompleted;
    bool isInRealTime = false; // It goes on while game time stands still.
};

// One leg of a tween: to which value, in how many seconds.
struct TweenLeg {
    float to = 0;
    float seconds = 0;
};

// A value that moves by itself, frame by frame, until it has arrived. It ends at once, without a word, when its object
// is destroyed. The handle may be dropped.
class Tween {
public:
    struct State;

    Tween() = default;
    // From a value over any number of legs; the first step is made in the next frame.
    static Tween Start(SceneObject& owner, float from, std::vector<TweenLeg> legs, std::function<void(float)> set,
        TweenOptions options = {});
    // From where the object is now.
    static Tween Move(SceneObject& object, Vector3 localPosition, float seconds, TweenOptions options = {});
    static Tween Scale(SceneObject& object, Vector3 localScale, float seconds, TweenOptions options = {});
    static Tween TurnZ(SceneObject& object, float localDegrees, float seconds, TweenOptions options = {});

    bool IsRunning() const;
    // Where it is. Nobody is told.
    void Kill();
    static void KillAll(const SceneObject& owner);

private:
    std::shared_ptr<State> state;
};

} // namespace Engine
