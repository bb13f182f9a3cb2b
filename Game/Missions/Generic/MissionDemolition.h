#pragma once

#include "Game/Missions/Generic/MissionGenericBase.h"

class DemolitionBuilding;

// Knock down a copy of the building in the container. The harder, the tougher and heavier it is.
class MissionDemolition final : public MissionGenericBase {
public:
    void SetDifficulty(float value, int index) override;
    void ActivateMission() override;

    std::string nameprefix = "MissionDemolition_"; // With the number of wins, it is the copy's name in the store.
    float minDurability = 300;
    float maxDurability = 1000;
    float minMass = 10;
    float maxMass = 40;

    Ref<DemolitionBuilding> demolitionBuilding; // Of the copy.
};
