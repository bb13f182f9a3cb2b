/*
 * A capsule collider kept as center, radius, height and long axis, all before scaling; a change of
 * one means a new shape from all four.
 */
#pragma once

#include "Engine/Physics/Colliders/Collider.h"

namespace Engine {

enum class Axis { X, Y, Z };

class CapsuleCollider final : public Collider {
public:
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);
    float Radius() const { return radius; }
    void SetRadius(float value);
    // From tip to tip.
    float Height() const { return height; }
    void SetHeight(float value);
    // Along which it is long.
    Axis Direction() const { return direction; }
    void SetDirection(Axis value);

private:
    friend void DescribeCapsuleCollider(Types& types);
    ColliderShape MakeShape(Vector3 scale, bool isConvex) const override;

    Vector3 center;
    float radius = 0.5f;
    // Includes both round ends: with a radius of 0.5, a straight part of 1 is left.
    float height = 2;
    Axis direction = Axis::Y;
};

} // namespace Engine
