#pragma once

#include "Engine/Physics/Actor.h"

#include <optional>
#include <vector>

namespace Engine {

// Moves an upright capsule on trial through what is solid around it.
class CapsuleSweep {
public:
    // Everything that a move may touch is gathered at once: it stays within `reach` of the center.
    CapsuleSweep(PhysicsRoom& room, const Collider& own, float radius, float halfHeight, Vector3 center, Vector3 reach);

    struct Hit {
        Collider* collider = nullptr;
        float distance = 0; // Metres until the two touch.
        Vector3 normal;     // Away from what was hit.
        Vector3 point;
    };
    // Only what lies ahead counts: the capsule may leave what it stands in.
    std::optional<Hit> Cast(Vector3 from, Vector3 direction, float distance) const;

private:
    struct Obstacle {
        const Actor::Part* part = nullptr;
        btCollisionObject* object = nullptr;
        btTransform pose;
        btVector3 minimum; // Of its bounds, which are exact here.
        btVector3 maximum;
    };

    btCapsuleShape capsule;
    std::vector<Obstacle> obstacles;
};

} // namespace Engine
