/*
 * Stores the audio switch and tells listeners of each write. The event lives in the current
 * world's room.
 */
#include "Game/Economy/Settings.h"

#include "Engine/Objects/World.h"
#include "Game/Economy/StoredValue.h"

namespace {

struct SettingsEvents {
    Engine::Event<> audioChanged;
};

StoredFlag Audio()
{
    return {.key = "AudioEnabled", .fallback = true};
}

} // namespace

bool Settings::AudioEnabled()
{
    return Audio().Get();
}

void Settings::SetAudioEnabled(bool value)
{
    Audio().Set(value);
    // After the store, so that listeners read the new value; raised even when it is unchanged.
    OnAudioChanged().Raise();
}

Engine::Event<>& Settings::OnAudioChanged()
{
    return Engine::World::Current().Room<SettingsEvents>().audioChanged;
}
