#pragma once

#include "Engine/Objects/Component.h"

#include <cstdint>
#include <memory>
#include <vector>

class btCollisionShape;

namespace Engine {

class Actor;
class RigidBody;
class Types;

// A shape that others touch. It belongs to the nearest RigidBody on its object or above it, and moves with that one. It
// keeps to the scale of its object and to the layer that the object had when the collider was switched on.
//
// A trigger lets everything pass and only reports it. Nothing is reported between colliders of one body, and none of
// the end and exit calls comes when a collider is switched off or destroyed.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    int Layer() const { return layer; }
    // None for one that stands by itself.
    RigidBody* Body() const;
    Bounds WorldBounds() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // In the space of the object, but with the scale worked in. None for a shape without any extent.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool moves) const = 0;
    virtual Vector3 ShapeCenter() const { return {}; }
    virtual Quaternion ShapeRotation() const { return {}; }
    // After a change of anything that the shape is made of.
    void ShapeChanged();

private:
    friend class Actor;
    friend class PhysicsRoom;
    friend void DescribeCollider(Types& types);

    bool isTrigger = false;

    int layer = 0;
    std::uint32_t id = 0;               // In the order of first use: gives all reports their order.
    std::vector<std::uint32_t> ignored; // Elder colliders that this one passes through.
    Actor* actor = nullptr;
    std::unique_ptr<btCollisionShape> shape;
    Vector3 shapeScale;
    bool isShapeForMoving = false;
};

} // namespace Engine
