/*
 * Chooses the segment first and then turns the object to it with a single tween, so the result is
 * known before the wheel moves. The end of the tween and StopAtOnce both lead to Stop, which
 * raises OnWheelStopped; Reset raises nothing.
 */
#include "Game/Front/Screens/Wheel/WheelSpinner.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"

#include <cmath>

void WheelSpinner::Spin()
{
    if (isSpinning)
        return;
    Reset();
    isSpinning = true;
    if (spinStartSound)
        spinStartSound->Play();
    segment = StopFrom(Random::Range(0, segmentCount));
    // The upper bound is left out of the draw, so the + 1 lets maxFullRotations come up too.
    const int rotations = Random::Range(minFullRotations, maxFullRotations + 1);
    // Negative degrees turn clockwise. With 8 segments of 45 degrees, no offset, 3 rotations and
    // segment 2, the end is -(1080 + 90) = -1170.
    const float end =
        -(wheelOffset + static_cast<float>(rotations) * 360 + SegmentAngle() * static_cast<float>(segment));
    turning = Tween::Start(Object(), 0, {{end, spinDuration}},
        [self = Ref<WheelSpinner>(this)](float degrees) { self->TurnTo(degrees); },
        {.ease = easing, .onCompleted = [self = Ref<WheelSpinner>(this)] { self->Stop(); }});
}

int WheelSpinner::StopFrom(int first) const
{
    int stop = first;
    // The count ends the search when every segment is passed over; after one full round the result
    // is the first one again.
    for (int tried = 0; PassesOver && PassesOver(stop) && tried < segmentCount; tried++)
        stop = (stop + 1) % segmentCount;
    return stop;
}

void WheelSpinner::Reset()
{
    turning.Kill();
    isSpinning = false;
    lastTickAngle = 0;
    Object().SetLocalRotation(initialRotation);
}

void WheelSpinner::TurnTo(float degrees)
{
    Object().SetLocalEulerAngles({0, 0, degrees});
    // With 8 segments a sensitivity of 1 ticks every 45 degrees, and 2 every 22.5. A frame that
    // turns further still ticks once.
    if (std::abs(degrees - lastTickAngle) < SegmentAngle() / tickSensitivity)
        return;
    lastTickAngle = degrees;
    PlaySound("spin_the_wheel_tik");
}

void WheelSpinner::StopAtOnce()
{
    if (!isSpinning)
        return;
    turning.Kill();
    Stop();
}

void WheelSpinner::Stop()
{
    // Cleared before the event, so that a listener finds the wheel at rest and may spin it again.
    isSpinning = false;
    if (spinStopSound)
        spinStopSound->Play();
    // That may have changed while it turned.
    OnWheelStopped.Raise(StopFrom(segment));
}

void DescribeWheelSpinner(Engine::Types& types)
{
    types.Add<WheelSpinner>("WheelSpinner")
        .Base<Component>()
        .Field("spinDuration", &WheelSpinner::spinDuration)
        .Field("minFullRotations", &WheelSpinner::minFullRotations)
        .Field("maxFullRotations", &WheelSpinner::maxFullRotations)
        .Field("segmentCount", &WheelSpinner::segmentCount)
        .Field("wheelOffset", &WheelSpinner::wheelOffset)
        .Field("easing", &WheelSpinner::easing)
        .Field("tickSensitivity", &WheelSpinner::tickSensitivity)
        .Field("spinStartSound", &WheelSpinner::spinStartSound)
        .Field("spinStopSound", &WheelSpinner::spinStopSound);
}
