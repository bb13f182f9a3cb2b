#pragma once

#include "Core/Services/Interfaces/ICoreAudioSource.h"
#include "Game/Base/Names.h"

#include <string_view>

using Halvern::Audio::SoundHandle;

// Plays a sound by its key in Content/Sounds/Keys.json, at an object if one is given. The handle is for those who want
// to stop or change it; it is none while there is no audio service, and for an unknown key.
SoundHandle PlaySound(std::string_view key, Engine::SceneObject* at = nullptr);

void PlayButtonClick();

// Reads all sounds ahead, one a frame: reading one when it is first played would make the game stutter.
Routine ReadSounds();
