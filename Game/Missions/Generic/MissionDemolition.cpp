/*
 * Plays a demolition mission on a copy of the container and counts a completion when the building
 * of that copy is demolished. SetDifficulty writes to the building that ActivateMission finds, so
 * it needs one to be there.
 */
#include "Game/Missions/Generic/MissionDemolition.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"

void MissionDemolition::ActivateMission()
{
    demolitionBuilding = CopyContainer(nameprefix).GetComponentInChildren<DemolitionBuilding>(true);
    // An earlier try under this name may have left its fall in the store.
    demolitionBuilding->ResetPrefs();
    missionDetails.missionProgressInterface = demolitionBuilding->Object();
    MissionGenericBase::ActivateMission();
    // Only after the base activation does the building stand at its place, where room is needed.
    MakeRoomFor(demolitionBuilding->Object());
    demolitionBuilding->EnableDemolition();
    Listen(demolitionBuilding->OnBuildingDemolishedEvent, [this] { MissionCompleted(); });
}

void MissionDemolition::SetDifficulty(float value, int index)
{
    // Doubled, so a value of 0.5 already gives the toughest building. A value of 0.3 gives a share
    // of 0.6, and with the default limits a durability of 720 and a mass of 28.
    MissionGenericBase::SetDifficulty(2 * value, index);
    const float share = Clamp01(difficulty);
    demolitionBuilding->SetDurability(Lerp(minDurability, maxDurability, share), Lerp(minMass, maxMass, share));
}

void DescribeMissionDemolition(Engine::Types& types)
{
    types.Add<MissionDemolition>("MissionDemolition")
        .Base<MissionGenericBase>()
        .Field("nameprefix", &MissionDemolition::nameprefix)
        .Field("minDurability", &MissionDemolition::minDurability)
        .Field("maxDurability", &MissionDemolition::maxDurability)
        .Field("minMass", &MissionDemolition::minMass)
        .Field("maxMass", &MissionDemolition::maxMass);
}
