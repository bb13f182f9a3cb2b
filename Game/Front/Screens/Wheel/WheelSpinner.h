#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Game/Base/Names.h"

#include <functional>

// Turns its object clockwise and stops it on a random segment. The segments lie counter-clockwise from the pointer.
class WheelSpinner final : public Component {
public:
    float spinDuration = 4; // Seconds.
    int minFullRotations = 3;
    int maxFullRotations = 6;
    int segmentCount = 8;
    float wheelOffset = 0; // Degrees.
    Ease easing = Ease::OutQuart;
    float tickSensitivity = 1;       // Ticks for each segment.
    Ref<AudioSource> spinStartSound; // Both may be none.
    Ref<AudioSource> spinStopSound;

    std::function<bool(int segment)> PassesOver; // Where it does not stop, but on the next one. May be none.
    Event<int> OnWheelStopped;                   // With the segment.

    bool IsSpinning() const { return isSpinning; }
    // Nothing while it turns.
    void Spin();
    // With the result that the spin would have had.
    void StopAtOnce();
    // Back to where it began. A spin that is under way ends without a result.
    void Reset();

    void OnWake() override { initialRotation = Object().LocalRotation(); }

private:
    float SegmentAngle() const { return 360 / static_cast<float>(segmentCount); }
    int StopFrom(int first) const; // That segment, or the next one that it does not pass over.
    void TurnTo(float degrees);
    void Stop();

    Quaternion initialRotation;
    Tween turning;
    bool isSpinning = false;
    int segment = 0; // Where it stops.
    float lastTickAngle = 0;
};
