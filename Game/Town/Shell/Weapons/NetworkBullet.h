#pragma once

#include "Game/Town/Shell/Weapons/Projectile.h"

// The bullet of an ordinary gun. Barrels explode under these.
class NetworkBullet final : public Projectile { };
