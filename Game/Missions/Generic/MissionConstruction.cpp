/*
 * Plays a construction mission on a copy of the container, and wins it when the building of that
 * copy reports that it is complete.
 */
#include "Game/Missions/Generic/MissionConstruction.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"

void MissionConstruction::ActivateMission()
{
    // The copy comes before the base activation, which moves and activates whatever the container
    // then is.
    constructionBuilding = CopyContainer(nameprefix).GetComponentInChildren<ConstructionBuildingController>(true);
    // The container is the copy by now, so this is its counted name, such as "MissionDemolition_3"
    // after three wins.
    constructionBuilding->BeginUnderName(container->Name());
    missionDetails.missionProgressInterface = constructionBuilding->Object();
    MissionGenericBase::ActivateMission();
    constructionBuilding->EnableConstruction();
    Listen(constructionBuilding->OnBuildingCompletedEvent, [this] { ConstructionComplete(); });
}

void MissionConstruction::ConstructionComplete()
{
    OnConstructionComplete.Raise();
    MissionCompleted();
}

void DescribeMissionConstruction(Engine::Types& types)
{
    types.Add<MissionConstruction>("MissionConstruction")
        .Base<MissionGenericBase>()
        .Field("OnConstructionComplete", &MissionConstruction::OnConstructionComplete)
        .Field("nameprefix", &MissionConstruction::nameprefix)
        .Operation("ConstructionComplete", &MissionConstruction::ConstructionComplete);
}
