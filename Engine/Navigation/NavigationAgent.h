#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Physics/IObjectMover.h"

#include <optional>

namespace Engine {

class Types;

// Walks its object over the navigation mesh to a destination, round walls, obstacles and other agents.
class NavigationAgent final : public Component, public IObjectMover {
public:
    // Cheap for one that has not changed. The agent keeps to it until it is told another. When it cannot be reached the
    // agent goes as near as it can.
    void SetDestination(Vector3 value) { destination = value; }
    void ClearDestination() { destination.reset(); }
    std::optional<Vector3> Destination() const { return destination; }
    // It stands where one can walk. Known from the first frame on.
    bool IsOnMesh() const { return isOnMesh; }

    // A stopped agent stands and keeps its destination.
    bool IsStopped() const { return isStopped; }
    void SetStopped(bool value) { isStopped = value; }
    // Metres a second, as it really moves.
    Vector3 Velocity() const override { return velocity; }
    void SetVelocity(Vector3 value);
    // At once to another place, with the object.
    void Warp(Vector3 position);
    bool IsMovingObject() const override { return movesObject && IsActiveAndEnabled(); }

    void OnEnabled() override;
    void OnDisabled() override;

    float speed = 3.5f;       // Metres a second, the most that it may.
    float angularSpeed = 360; // Degrees a second.
    float acceleration = 12;  // Metres a second, each second.
    float radius = 0.35f;     // That other agents keep from it.
    float height = 1.8f;
    float stoppingDistance = 0.1f;
    bool movesObject = true;
    bool turnsObject = true;

private:
    friend class NavigationRoom;

    friend void DescribeNavigationAgent(Types& types);

    std::optional<Vector3> destination;
    Vector3 requested; // The destination that it is on the way to.
    double requestedAt = 0;
    Vector3 velocity;
    Vector3 left;    // Where it left the object; elsewhere, someone else has moved it.
    int number = -1; // In the crowd.
    bool isUnderWay = false;
    bool isStopped = false;
    bool isOnMesh = false;
    bool wasPushed = false; // In this frame.
};

} // namespace Engine
