#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Game/Names.h"

#include <optional>

// Components that keep their object moving, for ever unless it says otherwise.

class AnimRotation final : public Component {
public:
    void OnUpdate() override;

    Vector3 rotateSpeed; // Degrees about each of its own axes in a sixtieth of a second.
};

class AnimationMove final : public Component {
public:
    void OnStart() override;

    Vector3 moveOffset; // From where it stands, in its parent's space.
    float duration = 1; // Seconds for one way.
    int loops = Engine::TweenOptions::Endless;
    Engine::TweenLoop loopType = Engine::TweenLoop::ToAndFro;
};

class AnimationScale final : public Component {
public:
    void OnStart() override;

    float scaleFactor = 1.2f;
    float duration = 0.5f;  // Seconds for one way.
    bool onlyYAxis = false; // By the factor of its present height; otherwise to this scale, whatever it is.
};

// Lets its object pulse along a curve of scale factors.
class ScaleButton final : public Component {
public:
    void Enable();
    void Disable();
    // At its own scale.
    void Reset();
    // Once along the curve.
    void PlayOnce();

    void OnWake() override { RememberScale(); }
    void OnUpdate() override;

    Curve animCurve;
    float curveDuration = 1.5f;      // Seconds after which the curve begins anew.
    float deltaStartTime = 0;        // Seconds by which it is ahead of others.
    bool useIndependentTime = false; // Goes on while game time stands still.
    float timeScaleFactor = 1;

private:
    void RememberScale();

    std::optional<Vector3> defScale;
    float startTime = 0;
    bool playOnce = false;
    double playOnceStartTime = 0;
};
