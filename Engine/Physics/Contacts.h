#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Physics/Contact.h"

#include <cstdint>
#include <vector>

class btDispatcher;
class btPersistentManifold;

namespace Engine {

class Component;

// Who touches whom, from step to step, and the calls that tell the components. Pairs that nobody listens to are left
// out from the start.
class Contacts {
public:
    // After a step of the simulation.
    void Collect(btDispatcher& dispatcher);
    // The calls may change anything: colliders, bodies, the scene.
    void Report();

private:
    enum class Phase { Begin, Stay, End };

    // Two colliders in the order of their ids.
    struct Touch {
        std::uint64_t pair = 0;
        std::uint32_t timesEnabled = 0; // Of both, to tell a new touch of a collider that was off meanwhile.
        bool isTrigger = false;
        bool isAsleep = false;
        Phase phase = Phase::Begin;
        Ref<Collider> first;
        Ref<Collider> second;
        // For contacts, as the first one sees them.
        std::vector<ContactPoint> points;
        Vector3 relativeVelocity;
        Vector3 impulse;
    };

    static bool IsBefore(const Touch& a, const Touch& b) { return a.pair < b.pair; }
    void Add(const btPersistentManifold& manifold);
    void Compare();
    static bool HasParted(const Touch& touch);
    static void Tell(const Touch& touch);
    static void Tell(const Touch& touch, bool isFirst, const Ref<SceneObject>& listener);
    static void CallTrigger(Component& component, Phase phase, Collider& other);
    static void CallContact(Component& component, const Touch& touch, bool isFirst, Collider& own, Collider& other);

    std::vector<Touch> before; // Sorted by pair, as now.
    std::vector<Touch> now;
    std::vector<Touch> ended;
};

} // namespace Engine
