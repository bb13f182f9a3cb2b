#pragma once

#include "Engine/Physics/Collider.h"

namespace Engine {

// Stays round: the largest scale of the three axes counts.
class SphereCollider final : public Collider {
public:
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);
    float Radius() const { return radius; }
    void SetRadius(float value);

private:
    friend void DescribeSphereCollider(Types& types);
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool moves) const override;
    Vector3 ShapeCenter() const override { return center; }

    Vector3 center;
    float radius = 0.5f;
};

} // namespace Engine
