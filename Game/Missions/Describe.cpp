#include "Engine/Types/Describe.h"

void DescribeMissions(Engine::Types& types)
{
    DESCRIBE(MissionDetails);
    DESCRIBE(MissionController);
    DESCRIBE(MissionsDemolition);
    DESCRIBE(MissionsFights);
    DESCRIBE(MissionsGeneric);
    DESCRIBE(MissionsStory);
}
