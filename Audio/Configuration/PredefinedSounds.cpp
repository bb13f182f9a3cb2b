/*
 * Plays the sounds that the configuration names for fixed uses, by passing their key to the audio
 * service of the moment. Both overloads of Play end in that service; without one nothing plays and
 * playbackEnded is not called.
 */
#include "Audio/Configuration/PredefinedSounds.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::Audio {

using Configuration::PredefinedSound;
using Configuration::PredefinedSounds;

void PredefinedSound::Play() const
{
    if (key.empty())
        return Log::Error("PredefinedSound you're trying to play is undefined in the Audio Config Node.");
    // The empty braces pick the overload with a callback and give it none.
    Play({});
}

void PredefinedSound::Play(std::function<void()> playbackEnded) const
{
    if (IAudioService* audio = Core::Audio())
        audio->Play(key, {.playbackEnded = std::move(playbackEnded)});
}

void DescribePredefinedSounds(Engine::Types& types)
{
    types.Add<PredefinedSound>("Halvern.Audio.PredefinedSound").Field("key", &PredefinedSound::key);
    types.Add<PredefinedSounds>("Halvern.Audio.PredefinedSounds").Field("buttonClick", &PredefinedSounds::buttonClick);
}

} // namespace Halvern::Audio
