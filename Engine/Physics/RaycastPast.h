#pragma once

#include "Engine/Physics/Physics.h"

namespace Engine {

class Actor;

// The nearest solid thing that does not belong to this actor.
std::optional<RayHit> RaycastPast(const Actor& own, Vector3 origin, Vector3 direction, float distance);

} // namespace Engine
