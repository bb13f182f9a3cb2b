#pragma once

#include "Engine/Base/Event.h"

// The player's switches, kept between runs.
namespace Settings {

// On unless the player has switched it off.
bool AudioEnabled();
void SetAudioEnabled(bool value);
Engine::Event<>& OnAudioChanged();

} // namespace Settings
