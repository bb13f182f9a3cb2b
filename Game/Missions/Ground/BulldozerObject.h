#pragma once

#include "Game/Town/Vehicles/Tools/ITakesBlows.h"

#include <vector>

// Something of several meshes that a machine's tool wears down. They come loose one by one, its own last.
class BulldozerObject : public Component, public ITakesBlows {
public:
    // Gives each mesh a fixed body, and a collider in place of those that it has.
    virtual void Configure(float time);
    virtual void SetBulldozerTime(float time) { bulldozerTime = time; }
    virtual void HitByBulldozer(SceneObject& other, float dps);
    Blow TakeBlow(DemolitionVehicleController& tool, SceneObject& met, float damage) override;
    virtual void EnableRigidbodyDynamics(RigidBody& body);
    // It sinks after four fifths of so many seconds, and is gone a second after their end.
    static void DisableAfterTime(RigidBody& body, float time);
    // Not once it is down, nor in an area whose job has not begun.
    bool TakesHits() const;

    float bulldozerTime = 1; // Durability that is left.
    float initialBulldozerTime = 1;
    std::vector<Ref<RigidBody>> rigidbodies;

    bool isDemolished = false;
    Event<> onHit;
    Event<RigidBody&> onLoosened;

protected:
    static constexpr float PartDamping = 0.1f;
};
