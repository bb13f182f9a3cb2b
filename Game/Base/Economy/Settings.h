#pragma once

#include "Engine/Base/Event.h"

// The player's switches, kept between runs. Each is on until he switches it off.
namespace Settings {

bool AudioEnabled();
void SetAudioEnabled(bool value);
Engine::Event<>& OnAudioChanged();

bool VibrationEnabled();
void SetVibrationEnabled(bool value);

bool HighQuality();
void SetHighQuality(bool value);

} // namespace Settings
