#include "Game/Base/Sounds.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Sound/AudioClip.h"

#include <string>

SoundHandle PlaySound(std::string_view key, Engine::SceneObject* at)
{
    Halvern::Audio::IAudioService* audio = Core::Audio();
    if (!audio)
        return nullptr;
    return at ? audio->Play(std::string(key), *at) : audio->Play(std::string(key));
}

void PlayButtonClick()
{
    if (const Halvern::Audio::IAudioService* audio = Core::Audio())
        audio->PredefinedSounds().ButtonClick().Play();
}

Routine ReadSounds()
{
    for (const char* extension : {".ogg", ".flac"}) {
        for (const std::string& path : Resources::List("Sounds", extension)) {
            Resources::Load<AudioClip>(path);
            co_await NextFrame();
        }
    }
}
