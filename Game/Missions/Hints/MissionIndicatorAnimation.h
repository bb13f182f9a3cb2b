#pragma once

#include "Game/Base/Names.h"

// Marks an animated pointer at a mission's goal.
class MissionIndicatorAnimation final : public Component { };
