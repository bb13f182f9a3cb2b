/*
 * Activates the mission as its base does and then spawns patrol shooters under its object, their
 * number and strength following the difficulty.
 */
#include "Game/Missions/Generic/MissionGenericShooting.h"

#include "Engine/Types/Types.h"

void MissionGenericShooting::ActivateMission()
{
    MissionGenericBase::ActivateMission();
    enemies.Spawn(PlayerAI::BotTypeEnum::PatrolShooter, difficulty, Object());
}

void DescribeMissionGenericShooting(Engine::Types& types)
{
    types.Add<MissionGenericShooting>("MissionGenericShooting")
        .Base<MissionGenericBase>()
        .Field("enemies", &MissionGenericShooting::enemies);
}
