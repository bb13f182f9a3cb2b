/*
 * Multiplies the object's remembered scale by a curve, each frame while the component is enabled.
 * Enable and Disable switch the component itself, and Disable leaves the scale where the pulse had
 * brought it. Reset also restores the remembered scale, and PlayOnce disables the component again
 * after one length of the curve.
 */
#include "Game/Town/Shell/Effects/ScaleButton.h"

#include "Engine/Types/Types.h"

void ScaleButton::Enable()
{
    RememberScale();
    startTime = 0;
    SetEnabled(true);
}

void ScaleButton::Disable()
{
    RememberScale();
    startTime = 0;
    SetEnabled(false);
}

void ScaleButton::Reset()
{
    Disable();
    // Disable has filled defScale by now, even when OnWake has not run yet.
    Object().SetLocalScale(*defScale);
}

void ScaleButton::PlayOnce()
{
    playOnce = true;
    playOnceStartTime = Clock::Time();
    Enable();
}

void ScaleButton::RememberScale()
{
    // Only the first scale counts. One taken later could come from the middle of a pulse and would
    // make the object grow or shrink for good.
    if (!defScale)
        defScale = Object().LocalScale();
}

void ScaleButton::OnUpdate()
{
    startTime += Clock::UnscaledFrameTime() * timeScaleFactor;
    // By the game's clock, objects with equal settings pulse in step, whenever they were enabled.
    // The independent time begins at 0 with each Enable.
    const float time = useIndependentTime ? startTime : static_cast<float>(Clock::Time()) * timeScaleFactor;
    // The time is wrapped into the curve: with a duration of 1.5 a time of 3.2 is read at 0.2.
    Object().SetLocalScale(*defScale * animCurve.Evaluate(Repeat(time + deltaStartTime, curveDuration)));
    if (!playOnce || Clock::Time() - playOnceStartTime <= curveDuration)
        return;
    playOnce = false;
    Disable();
}

void DescribeScaleButton(Engine::Types& types)
{
    types.Add<ScaleButton>("ScaleButton")
        .Base<Component>()
        .Field("animCurve", &ScaleButton::animCurve)
        .Field("curveDuration", &ScaleButton::curveDuration)
        .Field("deltaStartTime", &ScaleButton::deltaStartTime)
        .Field("useIndependentTime", &ScaleButton::useIndependentTime)
        .Field("timeScaleFactor", &ScaleButton::timeScaleFactor)
        .Operation("Enable", &ScaleButton::Enable)
        .Operation("Disable", &ScaleButton::Disable)
        .Operation("Reset", &ScaleButton::Reset)
        .Operation("PlayOnce", &ScaleButton::PlayOnce);
}
