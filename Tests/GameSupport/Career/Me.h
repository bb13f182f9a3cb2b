#pragma once

#include "Game/Base/Names.h"

class VehicleDriver;
class VehicleSync;

// How the scripted player finds himself. There must be a player.
namespace Me {

// Each is none unless he is in one.
VehicleDriver* Machine();
VehicleSync* Car();
// What moves when he steers: one of those, or he himself.
SceneObject& Body();
// Metres over the ground.
float WayTo(Vector3 place);
// Metres a second along the nose of what he drives; 0 on foot.
float Speed();

} // namespace Me
