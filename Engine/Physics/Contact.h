#pragma once

#include "Engine/Base/Vectors.h"

#include <cmath>
#include <vector>

namespace Engine {

class Collider;
class RigidBody;
class SceneObject;

struct ContactPoint {
    Vector3 point;  // In the world.
    Vector3 normal; // Away from the other collider.
};

// Two colliders that touch, as one of the two sides sees it.
struct Contact {
    // Metres a second at which they met, without what they slide along each other. 0 when the contact ends.
    float ImpactSpeed() const { return points.empty() ? 0 : std::abs(Dot(relativeVelocity, points.front().normal)); }

    Collider* own = nullptr;
    Collider* other = nullptr;
    RigidBody* otherBody = nullptr;     // None for a collider without a body.
    SceneObject* otherObject = nullptr; // The body's object if there is one, else the collider's.
    std::vector<ContactPoint> points;   // None when the contact ends.
    Vector3 relativeVelocity;           // Of the other side, before the collision.
    Vector3 impulse;                    // That this side received in the step, in newton seconds.
};

// A moving character controller ran into something.
struct ControllerHit {
    Collider* other = nullptr;
    RigidBody* otherBody = nullptr;
    Vector3 point;
    Vector3 normal;
    Vector3 moveDirection; // Of unit length.
    float moveLength = 0;  // Metres.
};

} // namespace Engine
