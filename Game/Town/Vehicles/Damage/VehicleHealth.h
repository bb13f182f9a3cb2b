#pragma once

#include "Game/Base/Names.h"

// The life of an arcade car: it smokes as it weakens, and in the end blows up and leaves a wreck.
class VehicleHealth final : public Component {
public:
    SceneEvent<> OnVehicleDestroyed;

    void TakeDamage(int amount, bool fromPlayer, bool bullet);
    // As new, but for its dents.
    void Repair();
    // Throws everybody out first.
    void DestroyVehicle();
    // The car is switched off, and explosion and wreck appear at this pose.
    void DestroyVehicleAt(Vector3 position, const Quaternion& rotation);

    void OnUpdate() override;

    int currentHealth = 100;
    bool shouldRegenerateHealth = false; // From the first damage on.
    int bulletsToDestroy = 20;           // It survives so many.
    Ref<SceneObject> explosion;
    Ref<SceneObject> wreck;
    Ref<SceneObject> engineDemageLevel1; // Smoke, from light to heavy.
    Ref<SceneObject> engineDemageLevel2;
    Ref<SceneObject> engineDemageLevel3;

    // Running state.
    bool isDestroyed = false;

private:
    void Regenerate();
    void SoundHit(bool bullet);

    int bulletsHit = 0;
    double hornInterval = 0.5; // Game time before which a blow does not set off the horn.
    double audioInterval = 0;  // Likewise for the sound of a blow.
};
