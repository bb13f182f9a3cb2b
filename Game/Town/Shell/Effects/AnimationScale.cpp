#include "Game/Town/Shell/Effects/AnimationScale.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Types/Types.h"

void AnimationScale::OnStart()
{
    const Vector3 scale = Object().LocalScale();
    Tween::Scale(Object(), onlyYAxis ? Vector3{scale.x, scale.y * scaleFactor, scale.z} : Vector3::One() * scaleFactor,
        duration, {.ease = Ease::InOutSine, .loops = TweenOptions::Endless, .loop = TweenLoop::ToAndFro});
}

void DescribeAnimationScale(Engine::Types& types)
{
    types.Add<AnimationScale>("AnimationScale")
        .Base<Component>()
        .Field("scaleFactor", &AnimationScale::scaleFactor)
        .Field("duration", &AnimationScale::duration)
        .Field("onlyYAxis", &AnimationScale::onlyYAxis);
}
