/*
 * Spawns patrol shooters under its own object and reports the win when told to. It does not watch
 * the fight itself; whoever calls MissionCompleted decides that it is won.
 */
#include "Game/Missions/Generic/MissionGeneric.h"

#include "Engine/Types/Types.h"
#include "Game/Base/MissionOutcome.h"

#include <utility>

void MissionGeneric::StartMission(float difficulty)
{
    enemies.Spawn(PlayerAI::BotTypeEnum::PatrolShooter, difficulty, Object());
}

void MissionGeneric::MissionCompleted()
{
    constexpr float resultsDelay = 2;
    // A second call finds the flag set and schedules no second win.
    if (!std::exchange(isCompleted, true))
        MissionOutcome::Current().WinAfter(resultsDelay);
}

void DescribeMissionGeneric(Engine::Types& types)
{
    types.Add<MissionGeneric>("MissionGeneric")
        .Base<Component>()
        .Field("enemies", &MissionGeneric::enemies)
        .Field("missionDetails", &MissionGeneric::missionDetails)
        .Operation("StartMission", &MissionGeneric::StartMission)
        .Operation("MissionCompleted", &MissionGeneric::MissionCompleted);
}
