/*
 * Registers the common base of the multiplier animations, which has no fields to describe.
 */
#include "Game/Front/Screens/Missions/VideoMultiplierAnimationBase.h"

#include "Engine/Types/Types.h"

void DescribeVideoMultiplierAnimationBase(Engine::Types& types)
{
    types.Add<VideoMultiplierAnimationBase>("VideoMultiplierAnimationBase").Base<Component>();
}
