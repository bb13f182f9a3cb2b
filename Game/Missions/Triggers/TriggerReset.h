#pragma once

#include "Game/Base/Names.h"

// A trigger volume in which the player is lost: deep water, an abyss. Soon after he enters, the loss page shows.
class TriggerReset final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
    void OnDisabled() override { Rearm(); }

    LayerMask layerMask = LayerMask::Everything();
    float delay = 1;                // Seconds.
    bool usedVehicleDriver = false; // It catches him on foot and in a job vehicle; otherwise on foot and in a car.
    bool increaseDrag = false;      // He is slowed down meanwhile.

    // Running state.
    bool called = false; // The page is on its way.
    Ref<Collider> triggeredCollider;

private:
    // As he was before he was slowed down.
    struct Walker {
        Ref<RigidBody> body;
        float damping = 0;
        float angularDamping = 0;
    };

    void SlowDown(RigidBody& body);
    void Rearm();
    Routine LoseAfterDelay();

    Walker walker;
};
