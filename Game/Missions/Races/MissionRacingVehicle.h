#pragma once

#include "Game/Base/Names.h"

// Marks a rival's car for the finish line.
class MissionRacingVehicle final : public Component { };
