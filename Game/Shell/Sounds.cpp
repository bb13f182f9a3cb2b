/*
 * Asks for the audio service anew at each call and copies the key into a string for it.
 */
#include "Game/Shell/Sounds.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAudioService.h"

#include <string>

void PlaySound(std::string_view key, Engine::SceneObject* at)
{
    Halvern::Audio::IAudioService* audio = Core::Audio();
    if (!audio)
        return;
    if (at)
        audio->Play(std::string(key), *at);
    else
        audio->Play(std::string(key));
}
