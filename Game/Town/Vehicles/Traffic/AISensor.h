#pragma once

#include "Game/Base/Names.h"

class CarAI;
class CarController;

// A trigger before a car that brakes its CarAI for vehicles and walls, though not for people, and honks at them.
class AISensor final : public Component {
public:
    void OnWake() override;
    void OnPhysicsStep() override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    Ref<CarAI> carAI;
    bool canHorn = true; // Cleared for ten seconds by each blast.

private:
    bool IsWatching() const;
    bool IsObstacle(const Collider& other) const;
    void ArmHorn() { canHorn = true; }

    Ref<CarController> carController;
    Ref<Collider> volume;
};
