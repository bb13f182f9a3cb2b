#pragma once

#include "Game/Base/Names.h"

// These only mark their object.
class WorldGround final : public Component { };
class MaterialIdentifier final : public Component { };
class SFXPlayer final : public Component { };
