#pragma once

#include "Game/Base/Names.h"

// Heaves a blade or bucket for a second when the vehicle's tool hits something, and then rests for four.
class BulldozerBucketAnimation final : public Component {
public:
    void HitDemolitionPart() { allowUpAnimation = true; }

    void OnWake() override;
    void OnUpdate() override;

    float liftAngle = 40; // Degrees, about its own x axis.

private:
    Quaternion bucketDownEuler;
    Quaternion bucketUpEuler;
    Quaternion rotationTarget;
    double lastUpTime = 0;         // Real time.
    float upAnimationDuration = 2; // Seconds left of the lift.
    bool allowUpAnimation = false;
};
