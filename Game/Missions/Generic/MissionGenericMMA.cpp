/*
 * Activates the mission as its base does, then spawns boxers under its object and fails the
 * mission when a bullet hits one of them.
 */
#include "Game/Missions/Generic/MissionGenericMMA.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Health.h"

void MissionGenericMMA::ActivateMission()
{
    MissionGenericBase::ActivateMission();
    // The difficulty is read once, here.
    for (const PlayerAI* boxer : enemies.Spawn(PlayerAI::BotTypeEnum::Boxer, difficulty, Object()))
        Listen(boxer->Object().GetComponent<Health>()->OnHitByBullet, [this] { MissionFailed(); });
}

void DescribeMissionGenericMMA(Engine::Types& types)
{
    types.Add<MissionGenericMMA>("MissionGenericMMA")
        .Base<MissionGenericBase>()
        .Field("enemies", &MissionGenericMMA::enemies);
}
