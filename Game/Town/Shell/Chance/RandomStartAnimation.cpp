/*
 * Plays a clip again and again with a random pause, each call of Play ordering the next one.
 */
#include "Game/Town/Shell/Chance/RandomStartAnimation.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Types/Types.h"

void RandomStartAnimation::OnStart()
{
    if (!anim)
        anim = Object().GetComponent<ClipPlayer>();
    PlayLater();
}

void RandomStartAnimation::PlayLater()
{
    // The delay runs from one start to the next, not from the end of the clip: 2 to 5 seconds by
    // default.
    CallLater(&RandomStartAnimation::Play, Random::Range(minDelay, maxDelay));
}

void RandomStartAnimation::Play()
{
    if (anim)
        anim->Play(animationName);
    PlayLater();
}

void DescribeRandomStartAnimation(Engine::Types& types)
{
    types.Add<RandomStartAnimation>("RandomStartAnimation")
        .Base<Component>()
        .Field("anim", &RandomStartAnimation::anim)
        .Field("animationName", &RandomStartAnimation::animationName)
        .Field("minDelay", &RandomStartAnimation::minDelay)
        .Field("maxDelay", &RandomStartAnimation::maxDelay);
}
