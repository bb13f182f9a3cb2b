/*
 * Starts one tween when the component starts and leaves all movement to it; there is no update of
 * its own.
 */
#include "Game/Town/Shell/Effects/AnimationMove.h"

#include "Engine/Types/Types.h"

void AnimationMove::OnStart()
{
    // The goal is worked out once, from the place at the start: from (1, 0, 0) an offset of (0, 2,
    // 0) leads to (1, 2, 0).
    Tween::Move(Object(), Object().LocalPosition() + moveOffset, duration,
        {.ease = Ease::InOutSine, .loops = loops, .loop = loopType});
}

void DescribeAnimationMove(Engine::Types& types)
{
    types.Add<AnimationMove>("AnimationMove")
        .Base<Component>()
        .Field("moveOffset", &AnimationMove::moveOffset)
        .Field("duration", &AnimationMove::duration)
        .Field("loops", &AnimationMove::loops)
        .Field("loopType", &AnimationMove::loopType);
}
