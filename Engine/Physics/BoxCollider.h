/*
 * A collider that is a box: it stores a center and a size, and answers the base class when that
 * asks for the shape and its middle.
 */
#pragma once

#include "Engine/Physics/Collider.h"

namespace Engine {

class BoxCollider final : public Collider {
public:
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);
    Vector3 Size() const { return size; }
    void SetSize(Vector3 value);

private:
    friend void DescribeBoxCollider(Types& types);
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool moves) const override;
    Vector3 ShapeCenter() const override { return center; }

    Vector3 center;
    Vector3 size = Vector3::One();
};

} // namespace Engine
