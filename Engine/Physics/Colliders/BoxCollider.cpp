/*
 * Makes a library box from center, size and scale; the setters drop the old shape, so that the
 * next one takes the new values.
 */
#include "Engine/Physics/Colliders/BoxCollider.h"

#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Types/Types.h"

#include <cmath>

namespace Engine {

void BoxCollider::SetCenter(Vector3 value)
{
    center = value;
    ShapeChanged();
}

void BoxCollider::SetSize(Vector3 value)
{
    size = value;
    ShapeChanged();
}

ColliderShape BoxCollider::MakeShape(Vector3 scale, bool) const
{
    const Vector3 full = size * scale;
    // The library wants half lengths. Size 1 at a mirrored scale of -2 gives 1, and a side of zero
    // still gets 0.001.
    const auto half = [](float length) { return std::max(std::abs(length) / 2, 0.001f); };
    auto box = std::make_unique<btBoxShape>(btVector3(half(full.x), half(full.y), half(full.z)));
    return {std::move(box), center * scale};
}

void DescribeBoxCollider(Types& types)
{
    types.Add<BoxCollider>("BoxCollider")
        .Base<Collider>()
        .Field("center", &BoxCollider::center)
        .Field("size", &BoxCollider::size);
}

} // namespace Engine
