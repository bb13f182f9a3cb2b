/*
 * Registers the shooting marker, which has no fields to describe.
 */
#include "Game/Missions/Story/PlayerShootTarget.h"

#include "Engine/Types/Types.h"

void DescribePlayerShootTarget(Engine::Types& types)
{
    types.Add<PlayerShootTarget>("PlayerShootTarget").Base<Component>();
}
