#pragma once

#include "Game/Base/Names.h"

// A copy that belongs to the scene of the component that makes it, and so goes with that scene. Without it, loot and
// casings would pile up in the game scene, which is never unloaded.
SceneObject& SpawnFor(
    const Component& maker, const SceneObject& original, Vector3 position, const Quaternion& rotation = {});
