/*
 * Turns its target about the z axis along a curve for as long as it runs, and leaves it where it
 * stands when stopped. The angle and the multiplier are both read from the same time, so the value
 * that is paid fits the angle on view.
 */
#include "Game/Front/Screens/Missions/VideoMultiplierZRotatingAnimation.h"

#include "Engine/Types/Types.h"
#include "UI/Effects/Effect.h"

void VideoMultiplierZRotatingAnimation::StopAnimation()
{
    isAnimating = false;
    for (const Ref<Halvern::Effects::Effect>& effect : activateEffectsOnStop)
        effect->Play();
    for (const Ref<Halvern::Effects::Effect>& effect : disableEffectsOnStop) {
        effect->Stop();
        effect->ResetEffect();
    }
}

void VideoMultiplierZRotatingAnimation::OnUpdate()
{
    if (!isAnimating)
        return;
    // Counted in swings, not seconds: with a duration of 2, a frame of 0.02 seconds adds 0.01.
    time += Clock::FrameTime() / duration;
    animationTarget->SetLocalRotation(Quaternion::Euler(0, 0, animationCurve.Evaluate(time)));
}

void DescribeVideoMultiplierZRotatingAnimation(Engine::Types& types)
{
    using Needle = VideoMultiplierZRotatingAnimation;
    types.Add<Needle>("VideoMultiplierZRotatingAnimation")
        .Base<VideoMultiplierAnimationBase>()
        .Field("animationCurve", &Needle::animationCurve)
        .Field("duration", &Needle::duration)
        .Field("multiplierCurve", &Needle::multiplierCurve)
        .Field("animationTarget", &Needle::animationTarget)
        .Field("activateEffectsOnStop", &Needle::activateEffectsOnStop)
        .Field("disableEffectsOnStop", &Needle::disableEffectsOnStop);
}
