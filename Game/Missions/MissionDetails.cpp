/*
 * Keeps two stored flags for each mission, completed and active, and asks a job site how far the
 * work has come. The flags hang on the id alone, so a clone shares them with its template, and
 * missions of different worlds need different ids to be told apart.
 */
#include "Game/Missions/MissionDetails.h"

#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionProgressInterface.h"

namespace {

// Mission 7 uses the keys mission_7 and mission_7_active. Another form would lose sight of the
// flags already stored.
StoredFlag Flag(int id, const char* suffix = "")
{
    return {"mission_" + std::to_string(id) + suffix};
}

} // namespace

bool MissionDetails::IsCompleted() const
{
    return Flag(id).Get();
}

void MissionDetails::SetCompleted(bool value) const
{
    Flag(id).Set(value);
}

bool MissionDetails::IsActive() const
{
    return Flag(id, "_active").Get();
}

void MissionDetails::SetActive(bool value) const
{
    Flag(id, "_active").Set(value);
}

float MissionDetails::GetProgress()
{
    MissionProgressInterface* site = nullptr;
    // A site that the mission names takes precedence: the job's current site is not asked, even if
    // the named object yields no interface.
    if (missionProgressInterface)
        site = missionProgressInterface->GetComponent<MissionProgressInterface>();
    else if (const Job* job = Job::Find(missionType); job && job->currentSite)
        site = job->currentSite();
    else
        return progress;
    // Without a site at work the result is 0, which also replaces the last value. A mission with
    // neither a named site nor a job that can find one has returned its stored progress above.
    progress = site ? site->GetMissionProgress(missionType) : 0;
    return progress;
}

void DescribeMissionDetails(Engine::Types& types)
{
    types.AddEnumeration<MissionType>("MissionType",
        {{"ReachPoint", MissionType::ReachPoint}, {"TakeMoney", MissionType::TakeMoney}, {"Kill", MissionType::Kill},
            {"PlantBoomb", MissionType::PlantBoomb}, {"mma", MissionType::mma}});
    types.Add<MissionDetails>("MissionDetails")
        .Field("id", &MissionDetails::id)
        .Field("type", &MissionDetails::type)
        .Field("missionType", &MissionDetails::missionType)
        .Field("tittleTextKey", &MissionDetails::tittleTextKey)
        .Field("descriptionTextKey", &MissionDetails::descriptionTextKey)
        .Field("descriptionTextKey2", &MissionDetails::descriptionTextKey2)
        .Field("completedTextKey", &MissionDetails::completedTextKey)
        .Field("failTextKey", &MissionDetails::failTextKey)
        .Field("failTextKey2", &MissionDetails::failTextKey2)
        .Field("iconResultWindowSprite", &MissionDetails::iconResultWindowSprite)
        .Field("iconSprite", &MissionDetails::iconSprite)
        .Field("iconSprite2", &MissionDetails::iconSprite2)
        .Field("skipPhone", &MissionDetails::skipPhone)
        .Field("phoneDelay", &MissionDetails::phoneDelay)
        .Field("isBonusMission", &MissionDetails::isBonusMission)
        .Field("oneTimeMissions", &MissionDetails::oneTimeMissions)
        .Field("missionProgressInterface", &MissionDetails::missionProgressInterface);
}
