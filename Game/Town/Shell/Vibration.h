/*
 * Vibrates the device, but only while the settings allow it.
 */
#pragma once

#include "Engine/Input/Vibration.h"
#include "Game/Base/Economy/Settings.h"

inline void VibrateIfEnabled()
{
    if (Settings::VibrationEnabled())
        Engine::Vibrate();
}
