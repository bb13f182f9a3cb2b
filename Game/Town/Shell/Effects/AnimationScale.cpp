/*
 * Starts one endless scale tween when the component starts; the goal is fixed then, so later
 * changes to the fields have no effect on it.
 */
#include "Game/Town/Shell/Effects/AnimationScale.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"

using VectorExtensionMethods::WithY;

void AnimationScale::OnStart()
{
    const Vector3 scale = Object().LocalScale();
    // With a factor of 1.2 a height of 2 goes to 2.4 while x and z stay. Without onlyYAxis the
    // goal is (1.2, 1.2, 1.2), even for an object whose scale is 2.
    Tween::Scale(Object(), onlyYAxis ? WithY(scale, scale.y * scaleFactor) : Vector3::One() * scaleFactor, duration,
        {.ease = Ease::InOutSine, .loops = TweenOptions::Endless, .loop = TweenLoop::ToAndFro});
}

void DescribeAnimationScale(Engine::Types& types)
{
    types.Add<AnimationScale>("AnimationScale")
        .Base<Component>()
        .Field("scaleFactor", &AnimationScale::scaleFactor)
        .Field("duration", &AnimationScale::duration)
        .Field("onlyYAxis", &AnimationScale::onlyYAxis);
}
