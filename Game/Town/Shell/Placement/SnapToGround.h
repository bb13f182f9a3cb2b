#pragma once

#include "Game/Base/Names.h"

// Keeps its object on the ground below its authored place, and upright to it.
class SnapToGround final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Vector3 hitPointOffset; // From the ground, in world axes.
    float interval = 0.5f;  // Seconds.

private:
    void Snap();

    Vector3 localStartPosition;
    Quaternion localStartRotation;
    double lastSnapTime = 0;
};
