#include "Engine/Physics/StillShapes.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/PhysicsRoom.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include <cmath>
#include <utility>

namespace Engine {
namespace {

void AddTriangles(const btCollisionShape& shape, const btTransform& pose, std::vector<Vector3>& triangles)
{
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
    btShapeHull hull(static_cast<const btConvexShape*>(&shape));
    hull.buildHull(shape.getMargin());
    const unsigned int* index = hull.getIndexPointer();
    for (int i = 0; i < hull.numTriangles(); i++, index += 3) {
        btVector3 corners[3];
        for (int corner = 0; corner < 3; corner++)
            corners[corner] = hull.getVertexPointer()[index[corner]];
        if ((corners[1] - corners[0]).cross(corners[2] - corners[0]).dot(corners[0]) < 0)
            std::swap(corners[1], corners[2]);
        for (const btVector3& corner : corners)
            triangles.push_back(FromBullet(pose(corner)));
    }
}

void AddFootprint(const btBoxShape& box, const btTransform& pose, StillShape& shape)
{
    if (std::abs(pose.getBasis()[1][1]) < 0.999f)
        return;
    const btVector3 half = box.getHalfExtentsWithMargin();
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
        if (actor.CurrentMode() != Actor::Mode::Standing || !object.hasContactResponse())
            return;
        for (const Actor::Part& part : actor.PartsOf(object)) {
            if (!layers.Has(part.collider->Layer()))
                continue;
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
