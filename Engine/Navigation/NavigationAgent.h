#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Objects/Layers.h"

namespace Engine {

// Walks its object to a destination over the ground, round what stands in the way.
class NavigationAgent final : public Component {
public:
    // Cheap for one that has not changed. The agent keeps to it until it is told another.
    void SetDestination(Vector3 value);
    Vector3 Destination() const { return destination; }
    bool HasDestination() const { return hasDestination; }
    void ClearDestination() { hasDestination = false; }
    // There is ground here that it can walk on.
    bool IsOnMesh() const { return isOnMesh; }

    // A stopped agent stands and keeps its destination.
    bool IsStopped() const { return isStopped; }
    void SetStopped(bool value) { isStopped = value; }
    // Metres a second, as it really moves.
    Vector3 Velocity() const { return velocity; }
    void SetVelocity(Vector3 value) { velocity = value; }
    // At once to another place.
    void Warp(Vector3 position);

    void OnEnabled() override { velocity = {}; }
    void OnUpdate() override;

    float speed = 3.5f;       // Metres a second, the most that it may.
    float angularSpeed = 360; // Degrees a second.
    float acceleration = 12;  // Metres a second, each second.
    float radius = 0.35f;
    float height = 1.8f;
    float stoppingDistance = 0.1f;
    LayerMask groundLayers = LayerMask::Of({Layers::Default});
    bool movesObject = true;
    bool turnsObject = true;

private:
    Vector3 WayAround(Vector3 direction) const;
    void StandOnGround();

    Vector3 destination;
    Vector3 velocity;
    bool hasDestination = false;
    bool isStopped = false;
    bool isOnMesh = true;
};

} // namespace Engine
