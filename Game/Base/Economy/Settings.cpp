/*
 * Keeps the player's audio, vibration and quality switches in the preferences, with on as the
 * fallback. Only audio announces its setting, through an event that lives in the current World.
 */
#include "Game/Base/Economy/Settings.h"

#include "Engine/Objects/World.h"
#include "Game/Base/Economy/StoredValue.h"

namespace {

struct SettingsEvents {
    Engine::Event<> audioChanged;
};

StoredFlag Audio()
{
    return {.key = "AudioEnabled", .fallback = true};
}

StoredFlag Vibration()
{
    return {.key = "VibrationEnabled", .fallback = true};
}

StoredFlag Quality()
{
    return {.key = "HighQuality", .fallback = true};
}

} // namespace

bool Settings::AudioEnabled()
{
    return Audio().Get();
}

void Settings::SetAudioEnabled(bool value)
{
    Audio().Set(value);
    // Raised after storing, so listeners that ask AudioEnabled get the new value. It is raised
    // even if nothing changed.
    OnAudioChanged().Raise();
}

Engine::Event<>& Settings::OnAudioChanged()
{
    return Engine::World::Current().Room<SettingsEvents>().audioChanged;
}

bool Settings::VibrationEnabled()
{
    return Vibration().Get();
}

void Settings::SetVibrationEnabled(bool value)
{
    Vibration().Set(value);
}

bool Settings::HighQuality()
{
    return Quality().Get();
}

void Settings::SetHighQuality(bool value)
{
    Quality().Set(value);
}
