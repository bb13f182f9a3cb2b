/*
 * Turns, moves and scales objects in two ways. AnimationMove and AnimationScale hand a tween its
 * goal once at the start, while AnimRotation and ScaleButton work out a new pose or scale in each
 * update. ScaleButton multiplies its curve by a scale remembered beforehand, so its entry points
 * make sure that one is there before an update can need it.
 */
#include "Game/Shell/Helpers/Effects/Motion.h"

#include "Engine/Types/Types.h"

using namespace Engine;

void AnimRotation::OnUpdate()
{
    // The factor 60 turns the speed per sixtieth into one per second: a speed of 2 gives 4 degrees
    // in a frame of a thirtieth of a second.
    Object().SetLocalRotation(Object().LocalRotation() * Quaternion::Euler(rotateSpeed * 60 * Clock::FrameTime()));
}

void AnimationMove::OnStart()
{
    Tween::Move(Object(), Object().LocalPosition() + moveOffset, duration,
        {.ease = Ease::InOutSine, .loops = loops, .loop = loopType});
}

void AnimationScale::OnStart()
{
    const Vector3 scale = Object().LocalScale();
    // For a scale of (2, 2, 2) and a factor of 1.2 the goal is (2, 2.4, 2) with onlyYAxis and
    // (1.2, 1.2, 1.2) without.
    Tween::Scale(Object(), onlyYAxis ? Vector3{scale.x, scale.y * scaleFactor, scale.z} : Vector3::One() * scaleFactor,
        duration, {.ease = Ease::InOutSine, .loops = TweenOptions::Endless, .loop = TweenLoop::ToAndFro});
}

void ScaleButton::Enable()
{
    RememberScale();
    startTime = 0;
    SetEnabled(true);
}

void ScaleButton::Disable()
{
    // The pulse stops at whatever scale it has reached; Reset is what brings the remembered one
    // back.
    RememberScale();
    startTime = 0;
    SetEnabled(false);
}

void ScaleButton::Reset()
{
    Disable();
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
    // Only the first call stores anything; a later one would take a scale in mid-pulse for the
    // object's own.
    if (!defScale)
        defScale = Object().LocalScale();
}

void ScaleButton::OnUpdate()
{
    startTime += Clock::UnscaledFrameTime() * timeScaleFactor;
    // On game time, objects with the same settings pulse in step, whenever they were enabled; on
    // independent time each starts from its own zero.
    const float time = useIndependentTime ? startTime : static_cast<float>(Clock::Time()) * timeScaleFactor;
    // Repeat wraps the time into the curve: at 10 seconds with a duration of 1.5 the curve is read
    // at 1.
    Object().SetLocalScale(*defScale * animCurve.Evaluate(Repeat(time + deltaStartTime, curveDuration)));
    if (!playOnce || Clock::Time() - playOnceStartTime <= curveDuration)
        return;
    playOnce = false;
    Disable();
}

void DescribeMotion(Types& types)
{
    types.AddEnumeration<TweenLoop>("TweenLoop", {{"Restart", TweenLoop::Restart}, {"Yoyo", TweenLoop::ToAndFro}});
    types.Add<AnimRotation>("AnimRotation").Base<Component>().Field("rotateSpeed", &AnimRotation::rotateSpeed);
    types.Add<AnimationMove>("AnimationMove")
        .Base<Component>()
        .Field("moveOffset", &AnimationMove::moveOffset)
        .Field("duration", &AnimationMove::duration)
        .Field("loops", &AnimationMove::loops)
        .Field("loopType", &AnimationMove::loopType);
    types.Add<AnimationScale>("AnimationScale")
        .Base<Component>()
        .Field("scaleFactor", &AnimationScale::scaleFactor)
        .Field("duration", &AnimationScale::duration)
        .Field("onlyYAxis", &AnimationScale::onlyYAxis);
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
