/*
 * Registers the rival marker, which has no fields to describe.
 */
#include "Game/Missions/Races/MissionRacingVehicle.h"

#include "Engine/Types/Types.h"

void DescribeMissionRacingVehicle(Engine::Types& types)
{
    types.Add<MissionRacingVehicle>("MissionRacingVehicle").Base<Component>();
}
