#pragma once

#include "Game/Base/Names.h"

// Marks what the player is to shoot at.
class PlayerShootTarget final : public Component { };
