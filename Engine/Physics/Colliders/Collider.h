#pragma once

#include "Engine/Objects/Component.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace Engine {

class Actor;
class RigidBody;
class Types;
struct ColliderShape;

// A shape that others touch. It belongs to the nearest RigidBody on its object or above it, and moves with that one. It
// keeps to the scale and the layer of its object.
//
// A trigger lets everything pass and only reports it. Nothing is reported between colliders of one body, and none of
// the end and exit calls comes when a collider is switched off or destroyed.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    int Layer() const;
    // None for one that stands by itself.
    RigidBody* Body() const;
    Bounds WorldBounds() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // For the given scale. Only a convex one can move by physics.
    virtual ColliderShape MakeShape(Vector3 scale, bool isConvex) const = 0;
    // After a change of anything that the shape is made of.
    void ShapeChanged();

private:
    friend class Actor;
    friend class CharacterController;
    friend class Contacts;
    friend class PhysicsRoom;
    friend void DescribeCollider(Types& types);

    void BuildShape(bool isConvex);

    bool isTrigger = false;

    std::uint32_t id = 0; // In the order of first use, which gives all reports their order.
    std::uint32_t timesEnabled = 0;
    std::vector<std::uint32_t> ignored; // Elder colliders that this one passes through.
    Actor* actor = nullptr;             // While it is switched on.
    std::unique_ptr<ColliderShape> shape;
};

} // namespace Engine
