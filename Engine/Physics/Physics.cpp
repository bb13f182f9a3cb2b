/*
 * Answers ray and overlap questions about the current world. Rays go through CastRay, which walks
 * the objects on the way, narrows each to the colliders asked for, tests their shapes one by one
 * and hands accepted hits to a visitor; what the visitor returns decides how far the search still
 * goes. Overlap does the like for a shape, first by its bounding box and then by Bullet's contact
 * test. Both work on a simulation that the room's Update has brought up to date, while
 * Surroundings gathers its objects once and then casts against that list.
 */
#include "Engine/Physics/Physics.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RaycastPast.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Physics/StillShapes.h"
#include "Engine/Physics/Surroundings.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// Caps Physics::Endless: infinity times a zero component of the direction would make the way NaN.
constexpr float LongestRay = 10000; // Metres.

PhysicsRoom& Room()
{
    return World::Current().Room<PhysicsRoom>();
}

// Visits the colliders of an object that the query asks for.
template<class Visitor>
void ForEachAsked(btCollisionObject& object, LayerMask layers, Triggers triggers, Visitor visit)
{
    // The filter group serves as the layers of the whole object. A match only lets the object
    // through to the check of each collider below, since its colliders may lie on different
    // layers.
    if (!(static_cast<std::uint32_t>(object.getBroadphaseHandle()->m_collisionFilterGroup) & layers.bits)
        || (triggers == Triggers::Ignore && !object.hasContactResponse()))
        return;
    // Relies on every visited object having its Actor as the user pointer.
    const auto& actor = *static_cast<const Actor*>(object.getUserPointer());
    for (const Actor::Part& part : actor.PartsOf(object)) {
        if (layers.Has(part.collider->Layer()))
            visit(part, actor.Solid().getWorldTransform() * part.pose);
    }
}

struct ShapeHit {
    float share = 1; // Of the way.
    btVector3 normal;
};

// Most things are boxes, and these are quickly reckoned.
std::optional<ShapeHit> HitBox(
    const btBoxShape& box, const btTransform& pose, const btVector3& from, const btVector3& way, float reach)
{
    // The ray is taken into the box's own space and cut against one pair of faces after the other.
    // With half 1, start -5 and direction 10 on an axis, it enters at (-1 + 5) / 10 = 0.4 of the
    // way and leaves at (1 + 5) / 10 = 0.6. The box is hit if the latest entry comes before the
    // earliest exit.
    const btVector3 half = box.getHalfExtentsWithMargin();
    const btVector3 start = pose.invXform(from);
    // A vector times a matrix turns it by the inverse rotation in Bullet. Lengths stay, so a share
    // of the way means the same here as in the world.
    const btVector3 direction = way * pose.getBasis();
    // Stays negative when the origin is inside the box or past it on all axes, which the check
    // after the loop turns into no hit.
    float entry = -1;
    float exit = reach;
    int face = 0;
    for (int axis = 0; axis < 3; axis++) {
        if (direction[axis] == 0) {
            // A ray parallel to these faces never crosses them: it is outside for good, or this
            // axis sets no limit. Dividing by the zero would spoil the result.
            if (std::abs(start[axis]) > half[axis])
                return std::nullopt;
            continue;
        }
        const float side = direction[axis] > 0 ? half[axis] : -half[axis];
        const float nearer = (-side - start[axis]) / direction[axis];
        exit = std::min(exit, (side - start[axis]) / direction[axis]);
        if (nearer > entry) {
            entry = nearer;
            face = axis;
        }
    }
    // As the exit began at the reach, this also drops boxes that lie farther than what still
    // matters.
    if (entry < 0 || entry > exit)
        return std::nullopt;
    // The face that was entered last is the one hit, and its normal points against the ray.
    return ShapeHit{entry, pose.getBasis().getColumn(face) * (direction[face] > 0 ? -1.0f : 1.0f)};
}

// Tests one collider's shape alone, boxes by HitBox and the rest by Bullet. Both give the hit as a
// share of the way and take nothing beyond the reach.
std::optional<ShapeHit> HitShape(btCollisionObject& object, const Actor::Part& part, const btTransform& pose,
    const btVector3& from, const btVector3& way, float reach)
{
    struct Nearest final : btCollisionWorld::RayResultCallback {
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool) override
        {
            // Bullet's hasHit looks at this pointer, so without it no hit would count.
            m_collisionObject = result.m_collisionObject;
            normal = result.m_hitNormalLocal; // In the world, despite its name.
            return m_closestHitFraction = result.m_hitFraction;
        }
        btVector3 normal;
    };
    if (part.shape->getShapeType() == BOX_SHAPE_PROXYTYPE)
        return HitBox(static_cast<const btBoxShape&>(*part.shape), pose, from, way, reach);
    Nearest nearest;
    // Bullet drops what is farther than the closest fraction, so starting at the reach spares work
    // on shapes behind an earlier hit.
    nearest.m_closestHitFraction = reach;
    // Triangles are hit from their front only, and convex shapes are cast with GJK instead of
    // Bullet's faster, approximate default.
    nearest.m_flags =
        btTriangleRaycastCallback::kF_FilterBackfaces | btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), from),
        btTransform(btQuaternion::getIdentity(), from + way), &object, part.shape, pose, nearest);
    if (!nearest.hasHit())
        return std::nullopt;
    return ShapeHit{nearest.m_closestHitFraction, nearest.normal.normalized()};
}

const Actor& ActorOf(const btCollisionObject& object)
{
    return *static_cast<const Actor*>(object.getUserPointer());
}

// Bringing the room up to date first is what lets queries see changes made since the last step.
Simulation& UpToDate()
{
    PhysicsRoom& room = Room();
    room.Update();
    return room.simulation;
}

bool Any(const Actor&, const Collider&)
{
    return true;
}

// Visits the nearest hit on each accepted collider among the objects; the visitor returns how far further ones matter.
template<class Objects, class Filter, class Visitor>
void CastRay(Objects& objects, Vector3 origin, Vector3 direction, float distance, LayerMask layers, Triggers triggers,
    Filter accepts, Visitor visit)
{
    const Vector3 unit = direction.Normalized();
    const float length = std::min(distance, LongestRay);
    // A ray without a direction or a positive length finds nothing. The negated comparison catches
    // a NaN distance too.
    if (unit == Vector3() || !(length > 0))
        return;
    const btVector3 from = ToBullet(origin);
    const btVector3 way = ToBullet(unit * length);
    // A share of the way, like the hits, and not metres.
    float reach = 1;
    objects.ForEachOnWay(from, way, [&](btCollisionObject& object) {
        ForEachAsked(object, layers, triggers, [&](const Actor::Part& part, const btTransform& pose) {
            if (!accepts(ActorOf(object), *part.collider))
                return;
            const auto hit = HitShape(object, part, pose, from, way, reach);
            if (!hit)
                return;
            const float distanceToHit = hit->share * length;
            Collider& collider = *part.collider;
            // The visitor answers in metres, which go back into a share. On a ray of 20 m, a hit
            // at 0.25 lies at 5 m; a visitor that returns 5 cuts the reach to 0.25, one that
            // returns 20 leaves it at 1.
            reach = visit(RayHit{&collider, collider.Body(), &collider.Object(), origin + unit * distanceToHit,
                        FromBullet(hit->normal), distanceToHit})
                / length;
        });
        return reach;
    });
}

// Collects the colliders that touch the shape at this place, in the order in which the simulation
// yields them.
std::vector<Collider*> Overlap(btCollisionShape& shape, const btTransform& place, LayerMask layers, Triggers triggers)
{
    struct Touching final : btCollisionWorld::ContactResultCallback {
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
            const btCollisionObjectWrapper*, int, int) override
        {
            // Points may also be reported for shapes that are still a little apart, with a
            // positive distance. Only touching or sinking in counts.
            isFound |= point.getDistance() <= 0;
            return 0;
        }
        bool isFound = false;
    };
    PhysicsRoom& room = Room();
    room.Update();
    // Never added to the simulation; it only lends the shape a place for the pair test.
    btCollisionObject asking;
    asking.setCollisionShape(&shape);
    asking.setWorldTransform(place);
    btVector3 minimum, maximum;
    shape.getAabb(place, minimum, maximum);

    std::vector<Collider*> found;
    room.simulation.ForEachIn(minimum, maximum, [&](btCollisionObject& object) {
        ForEachAsked(object, layers, triggers, [&](const Actor::Part& part, const btTransform& pose) {
            btCollisionObject other;
            other.setCollisionShape(part.shape);
            other.setWorldTransform(pose);
            Touching touching;
            room.simulation.contactPairTest(&asking, &other, touching);
            if (touching.isFound)
                found.push_back(part.collider);
        });
    });
    return found;
}

// Each hit cuts the reach to its own distance, so the last one kept is the nearest: after hits at
// 8 m and then 5 m, nothing beyond 5 m is taken any more.
template<class Objects, class Filter>
std::optional<RayHit> FindNearest(Objects& objects, Vector3 origin, Vector3 direction, float distance, LayerMask layers,
    Triggers triggers, Filter accepts)
{
    std::optional<RayHit> nearest;
    CastRay(objects, origin, direction, distance, layers, triggers, accepts, [&](const RayHit& hit) {
        nearest = hit;
        return hit.distance;
    });
    return nearest;
}

} // namespace

// Gathers the solid objects of other actors within the bounds, once for many rays. It keeps plain
// pointers, so it must not be used after one of these objects is gone, and rays that leave the
// bounds may miss what lies outside.
Surroundings::Surroundings(const Actor& own, const Bounds& bounds)
    : own(own)
{
    UpToDate().ForEachIn(ToBullet(bounds.Minimum()), ToBullet(bounds.Maximum()), [&](btCollisionObject& object) {
        if (object.hasContactResponse() && &ActorOf(object) != &own)
            objects.push_back(&object);
    });
}

// Casts against the gathered list without another Update, and gives the filter both actors to
// choose by.
std::optional<RayHit> Surroundings::Raycast(Vector3 origin, Vector3 direction, float distance, Filter accepts) const
{
    return FindNearest(*this, origin, direction, distance, LayerMask::Everything(), Triggers::Ignore,
        [&](const Actor& other, const Collider& collider) { return accepts(own, other, collider); });
}

// Takes all layers, also the one that queries leave out by default, but no triggers.
std::optional<RayHit> RaycastPast(const Actor& own, Vector3 origin, Vector3 direction, float distance)
{
    return FindNearest(UpToDate(), origin, direction, distance, LayerMask::Everything(), Triggers::Ignore,
        [&](const Actor& other, const Collider&) { return &other != &own; });
}

// Actors in any mode but Standing are passed through and do not block the ray, so the point may
// lie behind a body.
std::optional<Vector3> RaycastStill(Vector3 origin, Vector3 direction, float distance, LayerMask layers)
{
    const auto hit = FindNearest(UpToDate(), origin, direction, distance, layers, Triggers::Ignore,
        [](const Actor& other, const Collider&) { return other.CurrentMode() == Actor::Mode::Standing; });
    return hit ? std::optional(hit->point) : std::nullopt;
}

std::optional<RayHit> Physics::Raycast(
    Vector3 origin, Vector3 direction, float distance, LayerMask layers, Triggers triggers)
{
    return FindNearest(UpToDate(), origin, direction, distance, layers, triggers, Any);
}

std::vector<RayHit> Physics::RaycastAll(
    Vector3 origin, Vector3 direction, float distance, LayerMask layers, Triggers triggers)
{
    std::vector<RayHit> hits;
    CastRay(UpToDate(), origin, direction, distance, layers, triggers, Any, [&](const RayHit& hit) {
        hits.push_back(hit);
        // The full length again, so the reach stays at 1 and no hit hides those behind it.
        return std::min(distance, LongestRay);
    });
    // Hits come in the order of the search, not of distance. Those at the same distance keep that
    // order.
    std::stable_sort(
        hits.begin(), hits.end(), [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    return hits;
}

std::vector<Collider*> Physics::OverlapSphere(Vector3 center, float radius, LayerMask layers, Triggers triggers)
{
    // A negative radius is taken as zero, which asks about a single point.
    btSphereShape sphere(std::max(radius, 0.0f));
    return Overlap(sphere, btTransform(btQuaternion::getIdentity(), ToBullet(center)), layers, triggers);
}

bool Physics::CheckSphere(Vector3 center, float radius, LayerMask layers, Triggers triggers)
{
    return !OverlapSphere(center, radius, layers, triggers).empty();
}

bool Physics::CheckBox(
    Vector3 center, Vector3 halfExtents, const Quaternion& rotation, LayerMask layers, Triggers triggers)
{
    // Negative half extents count like positive ones.
    btBoxShape box(ToBullet(halfExtents).absolute());
    // Bullet keeps the outer size of a box when its margin changes, so only the rounding is gone.
    box.setMargin(0);
    return !Overlap(box, btTransform(ToBullet(rotation), ToBullet(center)), layers, triggers).empty();
}

void Physics::Ignore(Collider& one, Collider& other)
{
    Room().SetIgnored(one, other, true);
}

void Physics::StopIgnoring(Collider& one, Collider& other)
{
    Room().SetIgnored(one, other, false);
}

Vector3 Physics::Gravity()
{
    return FromBullet(Room().simulation.getGravity());
}

// Goes through the room, because the moving actors have to take on the new value and wake.
void Physics::SetGravity(Vector3 value)
{
    Room().SetGravity(value);
}

} // namespace Engine
