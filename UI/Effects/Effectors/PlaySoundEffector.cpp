#include "UI/Effects/Effectors/PlaySoundEffector.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Types/Types.h"

namespace Halvern::Effects {

void PlaySoundEffector::Start()
{
    // Only the last sound is remembered, so an endless one before it could never be stopped.
    if (sound && sound->Loop())
        Stop();
    if (data.soundKey.empty())
        Log::Error("Audio key is not filled");
    else if (Core::Audio())
        sound = Core::Audio()->Play(data.soundKey);
}

void PlaySoundEffector::Stop()
{
    if (const auto playing = std::exchange(sound, {}))
        playing->Stop();
}

void DescribePlaySoundEffector(Engine::Types& types)
{
    types.Add<PlaySoundEffectorData>("Halvern.Effects.PlaySoundEffectorData")
        .Base<EffectorData>()
        .Field("soundKey", &PlaySoundEffectorData::soundKey);
}

} // namespace Halvern::Effects
