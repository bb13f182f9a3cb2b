#pragma once

#include "Engine/Physics/Colliders/Collider.h"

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
    ColliderShape MakeShape(Vector3 scale, bool isConvex) const override;

    Vector3 center;
    float radius = 0.5f;
};

} // namespace Engine
