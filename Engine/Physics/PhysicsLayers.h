#pragma once

#include "Engine/Objects/Layers.h"

// Which layers meet: colliders of two layers that do not neither touch nor report each other. All do until told
// otherwise. Queries take no notice.
namespace Engine::PhysicsLayers {

bool Meet(int layer, int other);
// Once, before start-up.
void SetMeet(int layer, int other, bool value);
LayerMask MeetingWith(int layer);

} // namespace Engine::PhysicsLayers
