#pragma once

#include "Engine/Physics/Character/CapsuleSweep.h"
#include "Engine/Physics/Contact.h"

#include <vector>

namespace Engine {

// One move of a character through the world.
class CharacterWalk {
public:
    struct Body {
        float radius = 0;
        float halfHeight = 0;
        float stepOffset = 0;
        float slopeLimit = 0; // Degrees.
    };

    CharacterWalk(PhysicsRoom& room, const Collider& own, const Actor& actor, const Body& body, Vector3 center,
        Vector3 displacement);

    void Go(Vector3 displacement);

    Vector3 center; // Of the capsule.
    bool isGrounded = false;
    float groundHeight = 0; // While it is grounded.
    std::vector<ControllerHit> hits;

private:
    void Stride(Vector3 flat);
    bool Climb(Vector3 flat);
    void Slide(Vector3 flat);
    void Fall(float distance);
    bool IsWalkable(const CapsuleSweep::Hit& hit) const;
    void Note(const CapsuleSweep::Hit& hit, Vector3 direction, float length);

    const Actor& actor;
    Body body;
    float steepest = 0; // The least height of a walkable ground's normal.
    CapsuleSweep sweep;
};

} // namespace Engine
