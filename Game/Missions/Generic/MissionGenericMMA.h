#pragma once

#include "Game/Missions/Generic/EnemyForces.h"
#include "Game/Missions/Generic/MissionGenericBase.h"

// A fist fight: a bullet in a boxer loses it. The scene tells it when it is won.
class MissionGenericMMA final : public MissionGenericBase {
public:
    void ActivateMission() override;

    EnemyForces enemies;
};
