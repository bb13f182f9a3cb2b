#pragma once

#include "Game/Base/Names.h"
#include "Game/Town/People/PlayerAI.h"

#include <vector>

class AIWaypointSystem;
class CombatZone;

// Who a fighting mission sends against the player, and where they appear.
struct EnemyForces {
    // From 5 to 20 with the difficulty, 0 to 1.
    static int EnemyCount(float difficulty);

    // They join the guards of the zone. Nobody without templates or waypoints.
    std::vector<PlayerAI*> Spawn(PlayerAI::BotTypeEnum type, float difficulty, SceneObject& parent);

    std::vector<Ref<SceneObject>> enemyTemplates;
    std::vector<Ref<AIWaypointSystem>> waypoints;
    Ref<SceneObject> waypointParent; // The waypoints below it count in place of the list.
    Ref<CombatZone> combatZone;
};
