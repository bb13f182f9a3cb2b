#pragma once

#include "Game/Missions/Generic/EnemyForces.h"
#include "Game/Missions/MissionDetails.h"

// A gunfight that the mission controller does not know: the scene starts it and tells it when it is won.
class MissionGeneric final : public Component {
public:
    // From 0 to 1.
    void StartMission(float difficulty);
    void MissionCompleted();

    EnemyForces enemies;
    MissionDetails missionDetails;

    bool isCompleted = false;
};
