#pragma once

#include "Engine/Physics/Bullet.h"
#include "Engine/Physics/Physics.h"

#include <vector>

namespace Engine {

class Actor;

// The solid things in a box that do not belong to an actor: one search of the world serves several short rays. Good
// until the scene changes.
class Surroundings {
public:
    using Filter = bool (*)(const Actor& own, const Actor& other, const Collider& otherCollider);

    Surroundings(const Actor& own, const Bounds& bounds);
    // The nearest one that the filter accepts. The ray has to lie within the box.
    std::optional<RayHit> Raycast(Vector3 origin, Vector3 direction, float distance, Filter accepts) const;

    // As that of the Simulation.
    template<class Visitor>
    void ForEachOnWay(const btVector3& from, const btVector3& way, Visitor visit) const
    {
        const btDbvtVolume ray = btDbvtVolume::FromCE(from + way / 2, way.absolute() / 2);
        for (btCollisionObject* object : objects) {
            const btBroadphaseProxy& proxy = *object->getBroadphaseHandle();
            if (TestAabbAgainstAabb2(ray.Mins(), ray.Maxs(), proxy.m_aabbMin, proxy.m_aabbMax))
                visit(*object);
        }
    }

private:
    const Actor& own;
    std::vector<btCollisionObject*> objects;
};

} // namespace Engine
