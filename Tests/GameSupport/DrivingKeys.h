#pragma once

#include "Game/Names.h"

class GameWorld;

// Drives the machine that the player sits in by the keys alone.
namespace DrivingKeys {

// Each is -1, 0 or 1.
void Hold(int forwards, int right);
// Degrees, to the right.
float TurnTo(const SceneObject& machine, Vector3 place);
// For one frame. It turns on the spot while it is aimed badly, which only a machine on tracks or skids can.
void HeadFor(const SceneObject& machine, Vector3 place);
// Straight ahead or back until it is so near, then it stops. False when that took more than half a minute.
bool RollTo(GameWorld& world, const SceneObject& machine, Vector3 place, float metres = 1.5f);

} // namespace DrivingKeys
