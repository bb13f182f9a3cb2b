#include "Game/Economy/Settings.h"

#include "Engine/Store/Preferences.h"

bool Settings::AudioEnabled()
{
    return Engine::Preferences::GetInt("AudioEnabled", 1) == 1;
}
