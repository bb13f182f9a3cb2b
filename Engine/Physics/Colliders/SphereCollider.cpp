/*
 * Builds a Bullet sphere from a centre and a radius; both setters store first and then call
 * ShapeChanged.
 */
#include "Engine/Physics/Colliders/SphereCollider.h"

#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Types/Types.h"

#include <cmath>

namespace Engine {

void SphereCollider::SetCenter(Vector3 value)
{
    center = value;
    ShapeChanged();
}

void SphereCollider::SetRadius(float value)
{
    radius = value;
    ShapeChanged();
}

ColliderShape SphereCollider::MakeShape(Vector3 scale, bool) const
{
    const float largest = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    // A radius of 0.5 at scale (1, -3, 2) gives 1.5, while the centre follows each axis with its
    // sign. The floor keeps a sphere without extent valid.
    return {std::make_unique<btSphereShape>(std::max(radius * largest, 0.001f)), center * scale};
}

void DescribeSphereCollider(Types& types)
{
    types.Add<SphereCollider>("SphereCollider")
        .Base<Collider>()
        .Field("center", &SphereCollider::center)
        .Field("radius", &SphereCollider::radius);
}

} // namespace Engine
