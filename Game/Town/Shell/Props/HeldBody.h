#pragma once

#include "Engine/Physics/Colliders/Collider.h"
#include "Game/Base/Names.h"

#include <vector>

// The body of something that stands fixed until it is knocked loose. An object that has none gets a kinematic one.
RigidBody& HeldBodyOf(SceneObject& object);

// Hands the object over to physics: it leaves its parent and keeps its place.
void LetGo(RigidBody& body);

// The solid colliders round the object. The reach is a share of half the diagonal of its own collider.
std::vector<Collider*> CollidersAround(const SceneObject& object, float reach);

// The others of its class within that reach that are still held.
template<class T>
std::vector<Ref<T>> FixedNeighborsOf(const T& own, float reach)
{
    std::vector<Ref<T>> neighbors;
    for (const Collider* collider : CollidersAround(own.Object(), reach)) {
        T* other = collider->Object().GetComponent<T>();
        if (other && other != &own && other->IsFixed())
            neighbors.emplace_back(other);
    }
    return neighbors;
}
