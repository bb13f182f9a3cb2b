/*
 * Hands the types of the emote wheel to the registry.
 */
#include "Engine/Types/Describe.h"

void DescribeEmotes(Engine::Types& types)
{
    DESCRIBE(EmoteWheelItem);
    DESCRIBE(EmoteWheel);
    DESCRIBE(EmoteWheelArea);
}
