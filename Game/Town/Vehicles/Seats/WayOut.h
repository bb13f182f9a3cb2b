#pragma once

#include "Game/Base/Names.h"

// Whether somebody who leaves the vehicle gets there on foot. Loose things and people give way, and the vehicle itself
// does not count.
bool CanWalk(const SceneObject& vehicle, Vector3 from, Vector3 to);
