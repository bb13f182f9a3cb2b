#pragma once

#include "Engine/Physics/Physics.h"

namespace Engine {

class Actor;

using RayFilter = bool (*)(const Actor& own, const Actor& other, const Collider& otherCollider);

// The nearest solid thing that does not belong to this actor, among those that the filter accepts.
std::optional<RayHit> RaycastPast(
    const Actor& own, Vector3 origin, Vector3 direction, float distance, RayFilter accepts = nullptr);

} // namespace Engine
