#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/Cargo/Pace.h"

#include <string>
#include <vector>

class LoadingMaterialsAnimation;
class SmelterOreController;
class TransportingVehicleController;

// The shredder. It empties the trucks in its trigger, whatever they carry, and tells the building that the load came
// from and the smelter. One in a world.
class DestroyingMachineController final : public Component {
public:
    static inline Ref<DestroyingMachineController> Ins;

    // Where a truck should stand.
    Vector3 TargetPosition() const { return Object().Position(); }
    void EnableParticle();
    void DisableParticles();

    void OnWake() override { Ins = this; }
    void OnStart() override;
    void OnUpdate() override;
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnVehicleUnloadedEvent;                  // At each step for an empty truck.
    SceneEvent<std::string> OnOneMaterialDestroyingEvent; // For each piece, with the kind on board.
    std::vector<Ref<ParticleEmitter>> particlesPrefabs;
    std::vector<Ref<SceneObject>> dumpPoints; // Pieces appear within a metre of these.
    LayerMask triggerLayerMask;
    Ref<SceneObject> destroyingMachineHighlight;
    Ref<SceneObject> loadingMaterialsAnimationPrefab;
    Ref<SmelterOreController> smelterOreController; // May be none.

    // Running state.
    Ref<LoadingMaterialsAnimation> loadingMaterialsAnimationInstance;
    std::string currentDestroyingMaterialType; // Unloaded last.
    bool isDestroying = false;                 // Some of its pieces still exist.

private:
    void Shred(const TransportingVehicleController& truck, float amount);
    void DropPiece(const TransportingVehicleController& truck, const std::string& kind);

    std::vector<Ref<SceneObject>> activeDebris;
    // In real time. An empty truck must not take the step of a loaded one beside it.
    Pace unloading;
    Pace idling;
    Pace sound;
};
