/*
 * Finishes a mission's work without anyone playing it: the mission's progress object is searched
 * for a controller component, and that component is told that its job is complete. The kinds are
 * tried in a fixed order and the first one found decides, so an object that carries two of them is
 * finished through the earlier alone.
 */
#pragma once

#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"
#include "Game/Missions/Ground/BulldozerGround.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Ground/CompactorVehicleController.h"
#include "Game/Missions/MissionDetails.h"
#include "Game/Missions/MissionTypes.h"

// Stands in for the player's work at the site of a mission. False when it has none.
inline bool DoTheJob(const MissionDetails& details)
{
    SceneObject* site = details.missionProgressInterface.Get();
    if (!site)
        return false;
    if (auto* building = site->GetComponent<DemolitionBuilding>()) {
        // Hauling jobs take away all that is still left in one call, by passing LeftRubbleSize as
        // the amount.
        if (details.missionType == MissionTypes::TransportRubble || details.missionType == MissionTypes::TransportOre)
            building->DestroyingRubble(building->LeftRubbleSize);
        else
            building->DestroyAll();
    } else if (auto* construction = site->GetComponent<ConstructionBuildingController>()) {
        construction->CompleteBuilding();
    } else if (auto* wood = site->GetComponent<BulldozerAreaController>()) {
        wood->BulldozerAreaCompleted();
    } else if (auto* road = site->GetComponent<CompactorVehicleController>()) {
        road->CompactorCompleted();
    } else if (auto* heap = site->GetComponent<BulldozerGround>()) {
        heap->BulldozerCompleted();
    } else if (auto* pit = site->GetComponent<ClearAreaController>()) {
        pit->OnAreaClearedEvent.Raise();
    } else {
        // The object is there but carries none of these controllers, so nothing was done.
        return false;
    }
    return true;
}
