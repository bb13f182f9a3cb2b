#pragma once

#include "Engine/Physics/Bullet.h"

#include <cstdint>
#include <memory>

namespace Engine {

// What the library's world is made of. A base, to outlive it.
struct SimulationParts {
    SimulationParts();
    btDefaultCollisionConfiguration configuration;
    std::unique_ptr<btCollisionDispatcher> dispatcher;
    btDbvtBroadphase tree;
    btSequentialImpulseConstraintSolver solver;
};

// The library's world, with our rules of who meets whom. What stands still costs nothing in a step: only moving bodies
// are in the library's lists, all others just in its tree of boxes.
//
// The user pointer of every object is its Actor.
class Simulation final : private SimulationParts, private btDiscreteDynamicsWorld {
public:
    Simulation();

    // A new object stands still.
    void Insert(btCollisionObject& object, std::uint32_t layers, std::uint32_t meetingLayers);
    void Remove(btCollisionObject& object);
    void SetMoving(btRigidBody& body, bool moves);
    // After a change of the object's transform.
    void UpdateBounds(btCollisionObject& object) { updateSingleAabb(&object); }
    void Step(float seconds) { stepSimulation(seconds, 0); }

    using btDiscreteDynamicsWorld::addConstraint;
    using btDiscreteDynamicsWorld::contactPairTest;
    using btDiscreteDynamicsWorld::getDispatcher;
    using btDiscreteDynamicsWorld::getGravity;
    using btDiscreteDynamicsWorld::removeConstraint;
    using btDiscreteDynamicsWorld::setGravity;

    // Visits the objects whose bounds touch the box.
    template<class Visitor>
    void ForEachIn(const btVector3& minimum, const btVector3& maximum, Visitor visit)
    {
        struct Callback final : btBroadphaseAabbCallback {
            explicit Callback(Visitor& visit)
                : visit(visit)
            {
            }
            bool process(const btBroadphaseProxy* proxy) override
            {
                visit(*static_cast<btCollisionObject*>(proxy->m_clientObject));
                return true;
            }
            Visitor& visit;
        } callback(visit);
        tree.aabbTest(minimum, maximum, callback);
    }

    // Visits the objects whose bounds a moving box may touch.
    template<class Visitor>
    void ForEachOnWay(const btVector3& from, const btVector3& to, const btVector3& halfSize, Visitor visit)
    {
        struct Callback final : btBroadphaseRayCallback {
            explicit Callback(Visitor& visit)
                : visit(visit)
            {
            }
            bool process(const btBroadphaseProxy* proxy) override
            {
                visit(*static_cast<btCollisionObject*>(proxy->m_clientObject));
                return true;
            }
            Visitor& visit;
        } callback(visit);
        const btVector3 way = to - from;
        const btVector3 direction = way.fuzzyZero() ? btVector3(0, 1, 0) : way.normalized();
        for (int axis = 0; axis < 3; axis++) {
            callback.m_rayDirectionInverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
            callback.m_signs[axis] = callback.m_rayDirectionInverse[axis] < 0;
        }
        callback.m_lambda_max = direction.dot(way);
        tree.rayTest(from, to, callback, -halfSize, halfSize);
    }
};

} // namespace Engine
