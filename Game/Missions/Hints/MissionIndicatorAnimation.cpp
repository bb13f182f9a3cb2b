/*
 * Makes a marker component without fields known to the type registry.
 */
#include "Game/Missions/Hints/MissionIndicatorAnimation.h"

#include "Engine/Types/Types.h"

void DescribeMissionIndicatorAnimation(Engine::Types& types)
{
    types.Add<MissionIndicatorAnimation>("MissionIndicatorAnimation").Base<Component>();
}
