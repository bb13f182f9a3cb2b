#pragma once

#include "Game/Town/Vehicles/Tools/ITakesBlows.h"

#include <vector>

class DemolitionBuildingChunk;

// One block of a building: held in its place until it is freed, then a piece of rubble.
class DemolitionBuildingPart final : public Component, public ITakesBlows {
public:
    RigidBody& Rigid();
    bool IsFixed();

    void InitializePart();
    // Every part that may be a neighbour must be awake.
    void CalculateNeighbors();
    // Counts only once the building may be demolished.
    void Hit(DemolitionVehicleController* vehicle, float dmg);
    Blow TakeBlow(DemolitionVehicleController& tool, SceneObject& met, float damage) override;
    // Through its chunk, whose durability drops with it.
    void Free();
    // Lets it fall; its chunk does not hear of it.
    void ActivateRigidBody();
    // Some seconds after it is freed, or from now if it is, it sinks into the ground.
    void HideWhenFree();
    // It leaps out of the heap and sinks into the ground, so that physics has less to do.
    void DisablePart();

    SceneEvent<> OnActivateRigidBodyEvent;
    bool destroyAfterActivation = false;
    bool changeScaleOnActivation = false;
    Vector2 activationScaleRange{0.3f, 0.6f}; // Least and greatest share of its size that it keeps.
    bool alwaysVisible = false;               // DisablePart leaves it alone.

    Ref<DemolitionBuildingChunk> demolitionChunk;
    std::vector<Ref<DemolitionBuildingPart>> neighboringParts;
    bool rigidBodyActivated = false;
    bool isDisabledAnimation = false;

private:
    Routine SinkAfter(float solidSeconds, float sinkingSeconds);
    Routine LeapAndSink();
    void SpawnParticles() const;

    Ref<RigidBody> rigid;
};

// From 0 to 1. A part that is gone counts as fallen; no parts give 0.
float FixedShareOf(const std::vector<Ref<DemolitionBuildingPart>>& parts);
