#pragma once

#include "Engine/Objects/World.h"

// How far the player has come with standing on a pad. All pads share it, and the screen draws it above his head.
struct HoldProgress {
    static HoldProgress& Current() { return Engine::World::Current().Room<HoldProgress>(); }

    float GetInVehicleProgressValue = 0; // 0 to 1.
    float progressBarDisableTime = 0;    // Seconds for which it is not drawn; the screen counts them down.
};
