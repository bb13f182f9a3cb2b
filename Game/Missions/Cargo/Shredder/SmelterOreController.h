#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/Cargo/Pace.h"

#include <string>
#include <vector>

class DestroyingMachineController;
class LoadingMaterialsAnimation;
class VideoRewardOnScene;

// Turns what the shredder has eaten into money on a pile. While the shredder works, pieces are put on a belt, which
// must carry them into the trigger on this object: nothing is paid before one arrives.
class SmelterOreController final : public Component {
public:
    const std::string& Id() const { return uniqueId; }
    // Cargo units, stored: all that was ever shredded, and how much of that is paid.
    float TotalOreAmount() const;
    void SetTotalOreAmount(float value);
    float RewardedOreAmount() const;
    void SetRewardedOreAmount(float value);

    void SpawnOreOnBelt();
    void SpawnOneMaterialOnBeltDestroying(const std::string& materialType);
    // Begins a run of the output, unless one is under way.
    void SpawnRawMaterialOnBelt();

    void OnUpdate() override { SpawnOreOnBelt(); }
    void OnTriggerEnter(Collider& other) override;

    std::string uniqueId;
    Ref<DestroyingMachineController> destroyingMachine;
    Ref<SceneObject> dumperPoint; // Above the start of the belt.
    Ref<SceneObject> rawMaterialDumperPoint;
    std::vector<Ref<ParticleEmitter>> particles; // Bursts that take turns as pieces arrive.
    Ref<VideoRewardOnScene> videoRewardOnScene;
    bool test = false; // It runs on ore without the shredder, and pays no more for that.

private:
    const LoadingMaterialsAnimation* Catalogue() const;
    Routine PourOut(std::string kind);
    void CastIngot(const std::string& kind) const;
    void Pay(float rewardPerStep);

    RoutineHandle output;
    Pace belt; // Both in real time.
    Pace bursts;
    std::size_t particlesIndex = 0;
    bool allowedToSpawnRawMaterial = false; // A piece has arrived since the output last began.
};
