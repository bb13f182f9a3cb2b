/*
 * Finds or makes the body of a fixed prop, sets it loose, and gathers the colliders round it for
 * the neighbour search.
 */
#include "Game/Town/Shell/Props/HeldBody.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/GameLayers.h"

RigidBody& HeldBodyOf(SceneObject& object)
{
    // A body that is there already is returned as it is, kinematic or not.
    if (auto* body = object.GetComponent<RigidBody>())
        return *body;
    auto& body = object.AddComponent<RigidBody>();
    body.SetKinematic(true);
    return body;
}

void LetGo(RigidBody& body)
{
    body.Object().SetParent(nullptr);
    body.SetKinematic(false);
}

std::vector<Collider*> CollidersAround(const SceneObject& object, float reach)
{
    constexpr float radiusWithoutCollider = 5;
    constexpr LayerMask noticed{~(1u << GameLayers::Unnoticed)};
    const auto* collider = object.GetComponent<Collider>();
    // Extents of (1, 2, 2) have the length 3, so a reach of 1 gives a radius of 3.
    const float radius = collider ? reach * collider->WorldBounds().extents.Length() : radiusWithoutCollider;
    return Physics::OverlapSphere(object.Position(), radius, noticed, Triggers::Ignore);
}
