#pragma once

#include "Game/Base/Names.h"

#include <vector>

class DemolitionBuilding;
class DemolitionBuildingPart;
class DemolitionVehicleController;

// The parts below this object, with one pool of durability. Hits drain the pool, and parts break out round the hit
// until the share that stands is that of the pool.
class DemolitionBuildingChunk final : public Component {
public:
    void InitializeChunk(float durability);
    void Hit(DemolitionBuildingPart& demolitionPart, DemolitionVehicleController* vehicle, float dmg);
    // Without a hit: the pool drops to what still stands.
    void Free(DemolitionBuildingPart& demolitionPart);
    void FreeAll();
    // What the parts that still stand are worth.
    float GetVisualDurability();
    // 0 for a chunk that never had any.
    float NormalizedDurability() const { return maxDurability > 0 ? currentDurability / maxDurability : 0; }
    void CheckIsDemolished();
    // With a sound; an older piece of rubble may have to go for it.
    void ActivateRigidBody(DemolitionBuildingPart& part);

    void OnUpdate() override;

    SceneEvent<> OnBuildingChunkDemolishedEvent;

    Ref<DemolitionBuilding> building;
    std::vector<Ref<DemolitionBuildingPart>> demolitionParts;
    float maxDurability = 1;
    float currentDurability = 1; // May go below 0.
    float currentVisualDurability = 1;
    bool isDemolished = false;

private:
    void CloseGap(Vector3 hitPlace, float gap);
    void DisableObjectsToImprovePerformance(DemolitionBuildingPart& part);

    std::vector<Ref<DemolitionBuildingPart>> listActivatedParts;
    double audioInterval = 0; // Real time before which no hit sounds.
    float interval = 5;       // Seconds to the next check.
};
