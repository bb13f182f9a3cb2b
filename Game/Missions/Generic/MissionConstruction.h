#pragma once

#include "Game/Missions/Generic/MissionGenericBase.h"

class ConstructionBuildingController;

// Bring materials to a copy of the building site in the container.
class MissionConstruction final : public MissionGenericBase {
public:
    void ActivateMission() override;
    void ConstructionComplete();

    SceneEvent<> OnConstructionComplete;
    std::string nameprefix = "MissionDemolition_"; // With the number of wins, it is the copy's name in the store.

    Ref<ConstructionBuildingController> constructionBuilding; // Of the copy.
};
