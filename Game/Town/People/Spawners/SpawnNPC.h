#pragma once

#include "Game/Base/Names.h"

#include <vector>

class AIWaypointSystem;
class PlayerAI;

// Fills the footpaths below its object with pedestrians. Only those near the player are awake, and one who lies is
// replaced once the player has left him.
class SpawnNPC final : public Component {
public:
    // In place of all earlier ones.
    void SpawnNPCs(int number);
    int activePedestrians() const;

    void OnEnabled() override { StartRoutine(Live()); }

    std::vector<Ref<SceneObject>> npcPrefabs; // Each with a PlayerAI.
    bool useRemoteParameters = true;          // The amount follows RemoteParametersController.
    int npcAmount = 10;
    float activatePedestriansInDistance = 60; // Metres.

    // Running state.
    std::vector<Ref<PlayerAI>> npcSpawned;

private:
    Routine Live();
    void LookAfter(std::size_t index);
    // At any of its waypoints when none is given.
    PlayerAI* Spawn(AIWaypointSystem* at);

    std::vector<Ref<AIWaypointSystem>> waypoints;
};
