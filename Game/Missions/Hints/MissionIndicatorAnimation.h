#pragma once

#include "Game/Names.h"

// Marks an animated pointer at a mission's goal.
class MissionIndicatorAnimation final : public Component { };
