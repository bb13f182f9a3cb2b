/*
 * Enters a collider in the physics room while it is enabled and keeps its shape for reuse.
 * BuildShape gets the shape from the derived class and notes the scale and kind it was made for,
 * ShapeChanged throws it away, and WorldBounds borrows it if the scale still fits.
 */
#include "Engine/Physics/Colliders/Collider.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Engine {

// Defined here, where ColliderShape is complete, as its unique_ptr needs.
Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::SetTrigger(bool value)
{
    isTrigger = value;
    if (actor)
        actor->Invalidate();
}

int Collider::Layer() const
{
    // Layer 40 counts as 31, and -1 as 0.
    return std::clamp(Object().Layer(), 0, 31);
}

RigidBody* Collider::Body() const
{
    return actor ? RigidBody::Above(Object()) : Object().GetComponentInParents<RigidBody>(true);
}

Bounds Collider::WorldBounds() const
{
    const Vector3 scale = Object().Scale();
    const bool isBuilt = shape && shape->scale == scale;
    // A shape for another scale would give wrong bounds, so one is made for this call alone.
    // Without any extent, the bounds are a point at the object.
    const ColliderShape made = isBuilt ? ColliderShape() : MakeShape(scale, false);
    const ColliderShape& own = isBuilt ? *shape : made;
    if (!own.shape)
        return {Object().Position(), {}};
    const btTransform pose = ToBullet(Object().Position(), Object().Rotation())
        * btTransform(btQuaternion::getIdentity(), ToBullet(own.center));
    btVector3 minimum, maximum;
    own.shape->getAabb(pose, minimum, maximum);
    return Bounds::FromCorners(FromBullet(minimum), FromBullet(maximum));
}

void Collider::OnEnabled()
{
    timesEnabled++;
    World::Current().Room<PhysicsRoom>().Attach(*this);
}

void Collider::OnDisabled()
{
    World::Current().Room<PhysicsRoom>().Detach(*this);
}

void Collider::ShapeChanged()
{
    // The actor hears of it first, while the shape still exists.
    if (actor)
        actor->LoseShapes();
    shape.reset();
}

void Collider::BuildShape(bool isConvex)
{
    const Vector3 scale = Object().Scale();
    // The scales are compared exactly, so the slightest change builds anew.
    if (shape && shape->scale == scale && shape->isConvex == isConvex)
        return;
    shape = std::make_unique<ColliderShape>(MakeShape(scale, isConvex));
    shape->scale = scale;
    shape->isConvex = isConvex;
    if (shape->shape)
        shape->shape->setUserPointer(this);
}

void DescribeCollider(Types& types)
{
    types.Add<Collider>("Collider").Base<Component>().Field("isTrigger", &Collider::isTrigger);
}

} // namespace Engine
