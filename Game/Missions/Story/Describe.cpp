/*
 * Gathers the type descriptions of the story components in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsStory(Engine::Types& types)
{
    DESCRIBE(Mission);
    DESCRIBE(MissionPart);
    DESCRIBE(MissionTarget);
    DESCRIBE(PlayerShootTarget);
}
