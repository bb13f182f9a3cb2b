#pragma once

#include "Engine/Physics/Colliders/Collider.h"

#include <vector>

namespace Engine {

// Walks its object through the world: along walls, up stairs and ramps, never up a wall. It is an upright capsule that
// others touch like any collider. What it runs into hears nothing by itself: OnControllerHit tells the components of
// this object, which may push.
//
// Moving the object by code places the controller too, whether or not it is switched off meanwhile.
class CharacterController final : public Collider {
public:
    // Metres; call it in any frame, of any length. Does nothing while the controller is switched off.
    void Move(Vector3 displacement);
    // Metres a second over the ground, the height is left out. Adds falling by itself.
    void SimpleMove(Vector3 speed);

    // The last move ended on ground that is not too steep.
    bool IsGrounded() const { return isGrounded; }
    // Of the last move, in metres a second.
    Vector3 Velocity() const { return velocity; }

    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);
    float Radius() const { return radius; }
    void SetRadius(float value);
    float Height() const { return height; }
    void SetHeight(float value);

private:
    friend class Actor;
    friend void DescribeCharacterController(Types& types);

    ColliderShape MakeShape(Vector3 scale, bool isConvex) const override;
    std::vector<ControllerHit> Walk(Vector3 displacement);
    void Tell(const std::vector<ControllerHit>& hits);

    Vector3 center;
    float radius = 0.5f;
    float height = 2;        // From tip to tip.
    float slopeLimit = 45;   // Steeper ground counts as a wall. Degrees.
    float stepOffset = 0.3f; // The highest stair that it takes. Metres.

    Vector3 velocity;
    float fallingSpeed = 0;
    float groundHeight = 0; // Of the place that it stands on, while it is grounded.
    bool isGrounded = false;
};

} // namespace Engine
