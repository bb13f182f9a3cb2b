#pragma once

#include "Game/Base/Names.h"

#include <vector>

class AIWaypointSystem;
class VehicleNPC;

// Puts decorative cars on the waypoints below its object, and shows those that are near the player.
class SpawnVehiclesNPC final : public Component {
public:
    // In place of all earlier ones. Fewer where the road has no room for so many.
    void SpawnNPCs(int number);

    void OnStart() override;
    void OnUpdate() override;

    std::vector<Ref<SceneObject>> npcPrefabs; // Each with a VehicleNPC.
    int npcAmount = 10;
    float interval = 2; // Seconds until it next looks which are near.

    // Running state.
    std::vector<Ref<VehicleNPC>> npcSpawned;

private:
    void Populate() { SpawnNPCs(npcAmount); }
    void PlaceCar(const std::vector<AIWaypointSystem*>& waypoints);
};
