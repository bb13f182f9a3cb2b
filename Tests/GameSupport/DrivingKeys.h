#pragma once

#include "Game/Base/Names.h"

class GameWorld;

// Drives the machine that the player sits in by the keys alone.
namespace DrivingKeys {

// Each is -1, 0 or 1.
struct Steering {
    int forwards = 0;
    int right = 0;
};

// -1, 0 or 1; 0 within the slack.
inline int SignOf(float value, float slack)
{
    return (value > slack) - (value < -slack);
}

void Hold(int forwards, int right);
inline void Hold(Steering steering)
{
    Hold(steering.forwards, steering.right);
}
// Degrees, to the right.
float TurnTo(const SceneObject& machine, Vector3 place);
// It turns on the spot while it is aimed badly, which only a walker or a machine on tracks or skids can.
Steering Towards(const SceneObject& machine, Vector3 place);
// For one frame.
inline void HeadFor(const SceneObject& machine, Vector3 place)
{
    Hold(Towards(machine, place));
}
// Straight ahead or back until it is so near, then it stops. False when that took more than half a minute.
bool RollTo(GameWorld& world, const SceneObject& machine, Vector3 place, float metres = 1.5f);

} // namespace DrivingKeys
