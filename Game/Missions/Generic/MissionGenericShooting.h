#pragma once

#include "Game/Missions/Generic/EnemyForces.h"
#include "Game/Missions/Generic/MissionGenericBase.h"

// A gunfight against patrols. The scene tells it when it is won.
class MissionGenericShooting final : public MissionGenericBase {
public:
    void ActivateMission() override;

    EnemyForces enemies;
};
