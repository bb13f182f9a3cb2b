/*
 * Gathers the solid parts around a character once, then casts a capsule against that list as often
 * as asked. The constructor takes the objects within a box, drops those that the character may not
 * touch, and keeps each remaining part with its pose and bounds. Cast goes through the list and
 * returns the nearest hit. Poses are copied and parts are pointed to, so a sweep serves one move
 * and must not outlive a change of the actors.
 */
#include "Engine/Physics/Character/CapsuleSweep.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/PhysicsRoom.h"

namespace Engine {
namespace {

struct Nearest final : btCollisionWorld::ConvexResultCallback {
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool) override
    {
        isFound = true;
        normal = result.m_hitNormalLocal; // In the world, despite their names.
        point = result.m_hitPointLocal;
        return m_closestHitFraction = result.m_hitFraction;
    }
    bool isFound = false;
    btVector3 normal;
    btVector3 point;
};

btTransform At(Vector3 position)
{
    return btTransform(btQuaternion::getIdentity(), ToBullet(position));
}

} // namespace

CapsuleSweep::CapsuleSweep(
    PhysicsRoom& room, const Collider& own, float radius, float halfHeight, Vector3 center, Vector3 reach)
    : capsule(radius, 2 * (halfHeight - radius))
{
    // The reach is that of the center, so the capsule's own extent comes on top: reach 1, radius
    // 0.5 and half height 1 give 1.5, 2 and 1.5.
    const btVector3 half = ToBullet(reach + Vector3(radius, halfHeight, radius));
    const btVector3 middle = ToBullet(center);
    room.simulation.ForEachIn(middle - half, middle + half, [&](btCollisionObject& object) {
        const auto& actor = *static_cast<const Actor*>(object.getUserPointer());
        if (!object.hasContactResponse() || actor.Has(own))
            return;
        for (const Actor::Part& part : actor.PartsOf(object)) {
            if (!Actor::DoCollidersMeet(own, *part.collider))
                continue;
            Obstacle& obstacle =
                obstacles.emplace_back(Obstacle{&part, &object, actor.Solid().getWorldTransform() * part.pose, {}, {}});
            part.shape->getAabb(obstacle.pose, obstacle.minimum, obstacle.maximum);
        }
    });
}

std::optional<CapsuleSweep::Hit> CapsuleSweep::Cast(Vector3 from, Vector3 direction, float distance) const
{
    const btTransform start = At(from);
    const btTransform end = At(from + direction * distance);
    btVector3 minimum, maximum;
    capsule.getAabb(start, minimum, maximum);
    // Stretches the bounds over the whole path: a way of -1 along x lowers the minimum and leaves
    // the maximum.
    minimum.setMin(minimum + ToBullet(direction * distance));
    maximum.setMax(maximum + ToBullet(direction * distance));
    Nearest nearest;
    Collider* collider = nullptr;
    for (const Obstacle& obstacle : obstacles) {
        if (!TestAabbAgainstAabb2(minimum, maximum, obstacle.minimum, obstacle.maximum))
            continue;
        // The fraction stays from one obstacle to the next, so a new hit means that this one is
        // nearer than those before.
        nearest.isFound = false;
        btCollisionWorld::objectQuerySingle(
            &capsule, start, end, obstacle.object, obstacle.part->shape, obstacle.pose, nearest, 0);
        if (nearest.isFound)
            collider = obstacle.part->collider;
    }
    if (!collider)
        return std::nullopt;
    // The direction must have length one for this to be metres.
    return Hit{
        collider, nearest.m_closestHitFraction * distance, FromBullet(nearest.normal), FromBullet(nearest.point)};
}

} // namespace Engine
