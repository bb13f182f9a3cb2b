#pragma once

#include "Game/Base/Names.h"

// For whatever puts something solid into the world, in the same frame: traffic and wrecks vanish from where it stands
// now, and whoever is there, or has left a vehicle there, is set down beside it.
void MakeRoomFor(const SceneObject& thing);
// For each car and each barrel below it alone.
void MakeRoomForPartsOf(const SceneObject& thing);
