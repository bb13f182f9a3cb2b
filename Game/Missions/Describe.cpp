#include "Engine/Types/Describe.h"

void DescribeMissions(Engine::Types& types)
{
    DESCRIBE(MissionDetails);
    DESCRIBE(MissionController);
    DESCRIBE(MissionsCargo);
    DESCRIBE(MissionsConstruction);
    DESCRIBE(MissionsDemolition);
    DESCRIBE(MissionsFights);
    DESCRIBE(MissionsGeneric);
    DESCRIBE(MissionsGround);
    DESCRIBE(MissionsHints);
    DESCRIBE(MissionsMovingParts);
    DESCRIBE(MissionsRaces);
    DESCRIBE(MissionsStory);
    DESCRIBE(PracticeYard);
    DESCRIBE(MissionsTriggers);
    DESCRIBE(MissionsTutorials);
}
