/*
 * Registers SoundParameter as an event parameter component, with its sound key as a field found by
 * name.
 */
#include "Audio/SoundParameter.h"

#include "Engine/Types/Types.h"

namespace Halvern::Audio {

void DescribeSoundParameter(Engine::Types& types)
{
    types.Add<SoundParameter>("Halvern.Audio.SoundParameter")
        .Base<Events::EventParameterComponent>()
        .Field("soundKey", &SoundParameter::soundKey);
}

} // namespace Halvern::Audio
