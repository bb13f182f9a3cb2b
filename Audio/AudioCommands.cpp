/*
 * Lets authored events start sounds through the audio service, which is looked up anew at each
 * call and not kept.
 */
#include "Audio/AudioCommands.h"

#include "Audio/SoundParameter.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Engine/Types/Types.h"

namespace Halvern::Audio {

void AudioCommands::Play(SoundParameter* soundParameter)
{
    // A null parameter is ignored without a log entry.
    if (IAudioService* audio = Core::Audio(); audio && soundParameter)
        audio->Play(soundParameter->soundKey);
}

void AudioCommands::PlayPredefinedButtonSound()
{
    if (const IAudioService* audio = Core::Audio())
        audio->PredefinedSounds().ButtonClick().Play();
}

void DescribeAudioCommands(Engine::Types& types)
{
    // The operation names are strings of their own, so renaming a method does not rename its
    // operation.
    types.Add<AudioCommands>("Halvern.Audio.AudioCommands")
        .Operation("Play", &AudioCommands::Play)
        .Operation("PlayPredefinedButtonSound", &AudioCommands::PlayPredefinedButtonSound);
}

} // namespace Halvern::Audio
