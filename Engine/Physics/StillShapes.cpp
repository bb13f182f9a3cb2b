/*
 * Turns the solid, standing colliders of the current world into triangles in world space.
 * FindStillShapes walks the whole broadphase tree and makes one StillShape for each part on the
 * wanted layers. AddTriangles then chooses by shape: concave ones hand over their own triangles,
 * boxes are built from their corners, capsules bend a shared hull, and other convex shapes get a
 * hull of their own. The convex ones pass through AddOutwards, which settles the winding, so the
 * steps before it need not care about it.
 */
#include "Engine/Physics/StillShapes.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/PhysicsRoom.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include <array>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

// Of a convex shape around the origin.
void AddOutwards(std::array<btVector3, 3> corners, const btTransform& pose, std::vector<Vector3>& triangles)
{
    // The normal has to point away from the origin, which lies inside the shape. Corners (1, 0,
    // 0), (0, 0, 1), (0, 1, 0) give the normal (-1, -1, -1) and a product of -1, so two are
    // swapped. This has to come before the pose, which moves the origin.
    if ((corners[1] - corners[0]).cross(corners[2] - corners[0]).dot(corners[0]) < 0)
        std::swap(corners[1], corners[2]);
    for (const btVector3& corner : corners)
        triangles.push_back(FromBullet(pose(corner)));
}

void AddBox(const btBoxShape& box, const btTransform& pose, std::vector<Vector3>& triangles)
{
    // Each bit of a corner's number is its side along one axis.
    constexpr int sides[][4] = {{0, 1, 3, 2}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 3, 7, 6}, {0, 2, 6, 4}, {1, 3, 7, 5}};
    btVector3 corners[8];
    for (int i = 0; i < 8; i++)
        box.getVertex(i, corners[i]);
    // The corners go round each side, so a-b-c and a-c-d share a diagonal: 0, 1, 3, 2 becomes
    // 0-1-3 and 0-3-2.
    for (const auto& [a, b, c, d] : sides) {
        AddOutwards({corners[a], corners[b], corners[c]}, pose, triangles);
        AddOutwards({corners[a], corners[c], corners[d]}, pose, triangles);
    }
}

// Three corners for each triangle.
std::vector<btVector3> HullOf(const btConvexShape& shape)
{
    btShapeHull hull(&shape);
    // Round surfaces come out as flat facets, since the hull has few corners.
    hull.buildHull(shape.getMargin());
    std::vector<btVector3> corners;
    for (int i = 0; i < hull.numIndices(); i++)
        corners.push_back(hull.getVertexPointer()[hull.getIndexPointer()[i]]);
    return corners;
}

// No two trees are equally thick, and a hull is costly: all capsules have that of one, with its caps scaled and moved.
std::vector<btVector3> HullOfCapsule(const btCapsuleShape& capsule)
{
    // Radius 1 and height 2 put the centres of the caps at y = 1 and y = -1. It is built once, at
    // the first capsule.
    static const std::vector<btVector3> model = HullOf(btCapsuleShape(1, 2));
    std::vector<btVector3> corners = model;
    for (btVector3& corner : corners) {
        const btVector3 cap(0, std::copysign(1.0f, corner.y()), 0);
        // Scales around the centre of the cap, then moves that centre. For radius 0.5 and half
        // height 2, a corner at (0, 2, 0) becomes (0, 2.5, 0).
        corner = (corner - cap) * capsule.getRadius() + cap * capsule.getHalfHeight();
        // The model stands along y. Swapping two axes mirrors the hull and turns its winding,
        // which AddOutwards puts right.
        std::swap(corner[1], corner[capsule.getUpAxis()]);
    }
    return corners;
}

void AddTriangles(const btCollisionShape& shape, const btTransform& pose, std::vector<Vector3>& triangles)
{
    // A concave shape has no inside to tell the front by, so its triangles keep the winding they
    // come with.
    if (shape.isConcave()) {
        struct Collector final : btTriangleCallback {
            void processTriangle(btVector3* corners, int, int) override
            {
                for (int i = 0; i < 3; i++)
                    triangles->push_back(FromBullet((*pose)(corners[i])));
            }
            const btTransform* pose = nullptr;
            std::vector<Vector3>* triangles = nullptr;
        } collector;
        collector.pose = &pose;
        collector.triangles = &triangles;
        const btVector3 everywhere(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
        static_cast<const btConcaveShape&>(shape).processAllTriangles(&collector, -everywhere, everywhere);
        return;
    }
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
        return AddBox(static_cast<const btBoxShape&>(shape), pose, triangles);
    const auto corners = shape.getShapeType() == CAPSULE_SHAPE_PROXYTYPE
        ? HullOfCapsule(static_cast<const btCapsuleShape&>(shape))
        : HullOf(static_cast<const btConvexShape&>(shape));
    for (std::size_t i = 0; i < corners.size(); i += 3)
        AddOutwards({corners[i], corners[i + 1], corners[i + 2]}, pose, triangles);
}

void AddFootprint(const btBoxShape& box, const btTransform& pose, StillShape& shape)
{
    // This is the cosine of the tilt, so up to about 2.6 degrees count as upright, and so does a
    // box on its head. Others keep an empty footprint.
    if (std::abs(pose.getBasis()[1][1]) < 0.999f)
        return;
    const btVector3 half = box.getHalfExtentsWithMargin();
    // Goes around the rectangle, so that the points form an outline. They lie at half the height
    // of the box.
    for (const auto& [x, z] : {std::pair(-1, -1), {1, -1}, {1, 1}, {-1, 1}})
        shape.footprint.push_back(
            FromBullet(pose(btVector3(half.x() * static_cast<float>(x), 0, half.z() * static_cast<float>(z)))));
    shape.bottom = pose.getOrigin().y() - half.y();
    shape.top = pose.getOrigin().y() + half.y();
}

} // namespace

std::vector<StillShape> FindStillShapes(LayerMask layers)
{
    PhysicsRoom& room = World::Current().Room<PhysicsRoom>();
    room.Update();
    std::vector<StillShape> shapes;
    const btVector3 everywhere(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    room.simulation.ForEachIn(-everywhere, everywhere, [&](btCollisionObject& object) {
        const auto& actor = *static_cast<const Actor*>(object.getUserPointer());
        // Objects without contact response, such as triggers, stop nobody.
        if (actor.CurrentMode() != Actor::Mode::Standing || !object.hasContactResponse())
            return;
        for (const Actor::Part& part : actor.PartsOf(object)) {
            if (!layers.Has(part.collider->Layer()))
                continue;
            // The pose of a part is relative to the actor's solid body, so it applies first.
            const btTransform pose = actor.Solid().getWorldTransform() * part.pose;
            StillShape& shape = shapes.emplace_back();
            AddTriangles(*part.shape, pose, shape.triangles);
            if (part.shape->getShapeType() == BOX_SHAPE_PROXYTYPE)
                AddFootprint(static_cast<const btBoxShape&>(*part.shape), pose, shape);
        }
    });
    return shapes;
}

} // namespace Engine
