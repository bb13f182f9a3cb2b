/*
 * A collider that is a box, given by its center and full edge lengths before scaling; MakeShape
 * applies the scale to both.
 */
#pragma once

#include "Engine/Physics/Colliders/Collider.h"

namespace Engine {

class BoxCollider final : public Collider {
public:
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);
    Vector3 Size() const { return size; }
    void SetSize(Vector3 value);

private:
    friend void DescribeBoxCollider(Types& types);
    ColliderShape MakeShape(Vector3 scale, bool isConvex) const override;

    Vector3 center;
    Vector3 size = Vector3::One();
};

} // namespace Engine
