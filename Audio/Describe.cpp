/*
 * Registers the audio types with the engine's type registry. The module name is set first, so it
 * is in force when the descriptions run.
 */
#include "Audio/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Audio {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(PredefinedSounds);
    DESCRIBE(Configuration);
    DESCRIBE(Supervisor);
    DESCRIBE(AudioService);
    DESCRIBE(SoundParameter);
    DESCRIBE(AudioCommands);
}

} // namespace Audio

void DescribeAudio(Engine::Types& types)
{
    types.SetModule("Audio");
    Audio::DescribeAll(types);
}

} // namespace Halvern
