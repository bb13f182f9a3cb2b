#pragma once

#include "Game/Base/Names.h"

class VehicleDriver;

// The tool of a machine, on the object of its body. While somebody drives, whatever the machine or one of its triggers
// touches takes damage: twice (baseDps + the engine upgrade) a second, at the usual interval.
class DemolitionVehicleController final : public Component {
public:
    // It breaks something. What it only pushes does not count.
    bool IsAtWork() const { return Clock::Time() - workTime < 2 * hitInterval; }

    // One contact with that object.
    void Collision(SceneObject& other, bool isTrigger);

    void OnWake() override;
    void OnContactBegin(const Contact& contact) override { OnContactStay(contact); }
    void OnContactStay(const Contact& contact) override;
    void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnHitDemolitionPartEvent;   // A building.
    SceneEvent<> OnHitDestructiblePartEvent; // Anything that takes damage.
    float baseDps = 0.1f;
    float hitInterval = 0.1f;            // Seconds.
    bool allowBuildingDemolition = true; // Off: it only knocks props loose.

private:
    bool IsDriven() const;
    float DamageOfHit() const;

    Ref<VehicleDriver> vehicleDriver;
    double hitTime = 0;
    double workTime = -1;
    double triggerDelay = 0.1; // Real time before which triggers do not count.
};
