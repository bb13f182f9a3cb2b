#pragma once

#include "Engine/Physics/Bullet.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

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

    // Visits the objects whose bounds a ray touches, the nearer ones mostly first. The visitor returns how far further
    // ones matter, as a share of the way.
    template<class Visitor>
    void ForEachOnWay(const btVector3& from, const btVector3& way, Visitor visit)
    {
        const auto inverse = [](float length) { return length == 0 ? BT_LARGE_FLOAT : 1 / length; };
        const btVector3 perWay(inverse(way.x()), inverse(way.y()), inverse(way.z()));
        float reach = 1;
        const std::size_t bottom = nodes.size();
        for (const btDbvt& set : tree.m_sets) {
            if (set.m_root)
                nodes.push_back(set.m_root);
        }
        while (nodes.size() > bottom) {
            const btDbvtNode& node = *nodes.back();
            nodes.pop_back();
            float entry = 0;
            float exit = reach;
            for (int axis = 0; axis < 3; axis++) {
                const float one = (node.volume.Mins()[axis] - from[axis]) * perWay[axis];
                const float other = (node.volume.Maxs()[axis] - from[axis]) * perWay[axis];
                entry = std::max(entry, std::min(one, other));
                exit = std::min(exit, std::max(one, other));
            }
            if (entry > exit)
                continue;
            if (node.isleaf()) {
                const auto* proxy = static_cast<const btBroadphaseProxy*>(node.data);
                reach = visit(*static_cast<btCollisionObject*>(proxy->m_clientObject));
                continue;
            }
            const btVector3 apart = node.childs[1]->volume.Center() - node.childs[0]->volume.Center();
            const int nearer = apart.dot(way) < 0 ? 1 : 0;
            nodes.push_back(node.childs[1 - nearer]);
            nodes.push_back(node.childs[nearer]);
        }
    }

private:
    std::vector<const btDbvtNode*> nodes; // Still to visit.
};

} // namespace Engine
