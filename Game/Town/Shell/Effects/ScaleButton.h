#pragma once

#include "Game/Base/Names.h"

#include <optional>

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
