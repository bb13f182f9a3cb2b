/*
 * Builds a capsule along one of three axes from the collider's measures and a given scale. Each
 * setter drops the old shape through ShapeChanged, and MakeShape works from the values of the
 * moment.
 */
#include "Engine/Physics/Colliders/CapsuleCollider.h"

#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Types/Types.h"

#include <cmath>

namespace Engine {

void CapsuleCollider::SetCenter(Vector3 value)
{
    center = value;
    ShapeChanged();
}

void CapsuleCollider::SetRadius(float value)
{
    radius = value;
    ShapeChanged();
}

void CapsuleCollider::SetHeight(float value)
{
    height = value;
    ShapeChanged();
}

void CapsuleCollider::SetDirection(Axis value)
{
    direction = value;
    ShapeChanged();
}

ColliderShape CapsuleCollider::MakeShape(Vector3 scale, bool) const
{
    const float x = std::abs(scale.x);
    const float y = std::abs(scale.y);
    const float z = std::abs(scale.z);
    // The library has a class for each axis. The null pointer only tells which one to make and is
    // not read.
    const auto make = [this]<class Capsule>(Capsule*, float along, float across) {
        const float scaledRadius = std::max(radius * across, 0.001f);
        // The library counts the straight part alone: height 2 and radius 0.5 give 1. A height
        // below twice the radius ends as a ball.
        return std::make_unique<Capsule>(scaledRadius, std::max(height * along - 2 * scaledRadius, 0.0f));
    };
    const Vector3 scaledCenter = center * scale;
    // The cross-section stays round, so the larger of the other two scales widens it: (1, 2, 3)
    // along X gives 1 along and 3 across.
    switch (direction) {
    case Axis::X:
        return {make(static_cast<btCapsuleShapeX*>(nullptr), x, std::max(y, z)), scaledCenter};
    case Axis::Z:
        return {make(static_cast<btCapsuleShapeZ*>(nullptr), z, std::max(x, y)), scaledCenter};
    default:
        return {make(static_cast<btCapsuleShape*>(nullptr), y, std::max(x, z)), scaledCenter};
    }
}

void DescribeCapsuleCollider(Types& types)
{
    types.AddEnumeration<Axis>("Axis", {{"X", Axis::X}, {"Y", Axis::Y}, {"Z", Axis::Z}});
    types.Add<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .Field("center", &CapsuleCollider::center)
        .Field("radius", &CapsuleCollider::radius)
        .Field("height", &CapsuleCollider::height)
        .Field("direction", &CapsuleCollider::direction);
}

} // namespace Engine
