/*
 * Runs Bullet's discrete world with the engine's own rules for pairs. Insert puts an object into
 * the broadphase tree alone, and SetMoving adds a body to the lists that a step goes through or
 * takes it out. A pair passes up to three tests: PairFilter when boxes overlap, DoShapesMeet for
 * children of compounds, and Dispatcher before contacts push. They reach the Actor through the
 * object's user pointer, so it has to be set before Insert.
 */
#include "Engine/Physics/Simulation.h"

#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"

#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

namespace Engine {
namespace {

const Actor& ActorOf(const btCollisionObject& object)
{
    return *static_cast<const Actor*>(object.getUserPointer());
}

struct PairFilter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* one, btBroadphaseProxy* other) const override
    {
        // Both sides have to agree. With group 1 and mask 2 against group 2 and mask 1 the pair
        // goes on, but if the second mask were 2 it would end here.
        if (!(one->m_collisionFilterGroup & other->m_collisionFilterMask)
            || !(other->m_collisionFilterGroup & one->m_collisionFilterMask))
            return false;
        const auto& first = *static_cast<const btCollisionObject*>(one->m_clientObject);
        const auto& second = *static_cast<const btCollisionObject*>(other->m_clientObject);
        return ActorOf(first).Meets(first, ActorOf(second), second);
    }
};

// A shape without a Collider as its user pointer rules nothing out.
bool DoShapesMeet(const btCollisionShape* one, const btCollisionShape* other)
{
    const auto* first = static_cast<const Collider*>(one->getUserPointer());
    const auto* second = static_cast<const Collider*>(other->getUserPointer());
    return !first || !second || Actor::DoCollidersMeet(*first, *second);
}

class Dispatcher final : public btCollisionDispatcher {
public:
    using btCollisionDispatcher::btCollisionDispatcher;

    // Walkers keep clear of everything by themselves; only what moves can push them.
    bool needsResponse(const btCollisionObject* one, const btCollisionObject* other) override
    {
        // IsHeld looks from one side only, so it is asked both ways round.
        return btCollisionDispatcher::needsResponse(one, other) && !IsHeld(*one, *other) && !IsHeld(*other, *one);
    }

private:
    static bool IsHeld(const btCollisionObject& walker, const btCollisionObject& other)
    {
        return ActorOf(walker).CurrentMode() == Actor::Mode::Walking
            && (other.isStaticObject() || ActorOf(other).CurrentMode() == Actor::Mode::Walking);
    }
};

// They grow when needed. The usual ones take most of a millisecond to fill, in every world.
btDefaultCollisionConstructionInfo SmallPools()
{
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = 512;
    info.m_defaultMaxCollisionAlgorithmPoolSize = 512;
    return info;
}

} // namespace

SimulationParts::SimulationParts()
    : configuration(SmallPools())
    , dispatcher(std::make_unique<Dispatcher>(&configuration))
{
    // The pair cache keeps just the pointer, so the filter has to outlive every world. It has no
    // state, so one serves all.
    static PairFilter filter;
    tree.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
}

Simulation::Simulation()
    : btDiscreteDynamicsWorld(dispatcher.get(), &tree, &solver, &configuration)
{
    // These three are globals of Bullet and hold for all worlds in the process.
    gCompoundChildShapePairCallback = DoShapesMeet;
    gCompoundCompoundChildShapePairCallback = DoShapesMeet;
    gDeactivationTime = 0.5f;
    // A step then refreshes the boxes of active bodies only; others moved by hand need
    // UpdateBounds.
    setForceUpdateAllAabbs(false);
    setGravity({0, -9.81f, 0});
}

void Simulation::Insert(btCollisionObject& object, std::uint32_t layers, std::uint32_t meetingLayers)
{
    btVector3 minimum, maximum;
    object.getCollisionShape()->getAabb(object.getWorldTransform(), minimum, maximum);
    object.setBroadphaseHandle(tree.createProxy(minimum, maximum, object.getCollisionShape()->getShapeType(), &object,
        static_cast<int>(layers), static_cast<int>(meetingLayers), dispatcher.get()));
    // Bullet widens the box by its contact threshold here, which the plain getAabb above leaves
    // out.
    updateSingleAabb(&object);
}

// Leaves the step lists alone, so a moving body needs SetMoving with false first. A second call
// finds no proxy and does nothing.
void Simulation::Remove(btCollisionObject& object)
{
    btBroadphaseProxy* proxy = object.getBroadphaseHandle();
    if (!proxy)
        return;
    tree.getOverlappingPairCache()->cleanProxyFromPairs(proxy, dispatcher.get());
    tree.destroyProxy(proxy, dispatcher.get());
    object.setBroadphaseHandle(nullptr);
}

void Simulation::SetMoving(btRigidBody& body, bool moves)
{
    // The index is -1 outside the lists, so it also tells whether the body moves already.
    const int place = body.getWorldArrayIndex();
    if (moves == (place >= 0))
        return;
    if (moves) {
        body.setWorldArrayIndex(m_collisionObjects.size());
        m_collisionObjects.push_back(&body);
        m_nonStaticRigidBodies.push_back(&body);
        return;
    }
    // The last object fills the gap. With five objects and place 1, number 4 moves to 1 and gets
    // that index; with place 4 nothing is left to renumber.
    m_collisionObjects.swap(place, m_collisionObjects.size() - 1);
    m_collisionObjects.pop_back();
    if (place < m_collisionObjects.size())
        m_collisionObjects[place]->setWorldArrayIndex(place);
    body.setWorldArrayIndex(-1);
    m_nonStaticRigidBodies.remove(&body);
}

} // namespace Engine
