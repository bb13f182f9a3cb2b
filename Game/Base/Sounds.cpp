/*
 * Plays sounds through the audio service and loads the clips ahead of use. The service is looked
 * up anew on each call, so no reference to it is kept here.
 */
#include "Game/Base/Sounds.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Sound/AudioClip.h"

#include <string>

using Halvern::Audio::IAudioService;

SoundHandle PlaySound(std::string_view key, Engine::SceneObject* at)
{
    return Core::Ask<IAudioService>(
        [&](IAudioService& audio) { return at ? audio.Play(std::string(key), *at) : audio.Play(std::string(key)); });
}

void PlayButtonClick()
{
    Core::Try<IAudioService>([](const IAudioService& audio) { audio.PredefinedSounds().ButtonClick().Play(); });
}

Routine ReadSounds()
{
    // The .ogg clips come first, then the .flac ones. With 50 clips the loading is spread over
    // about 50 frames.
    for (const char* extension : {".ogg", ".flac"}) {
        for (const std::string& path : Resources::List("Sounds", extension)) {
            Resources::Load<AudioClip>(path);
            co_await NextFrame();
        }
    }
}
