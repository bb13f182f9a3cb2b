/*
 * Gathers the type descriptions of the missions into one call; an entry such as MissionsDemolition
 * stands for a list of its own.
 */
#include "Engine/Types/Describe.h"

void DescribeMissions(Engine::Types& types)
{
    DESCRIBE(IdleMachines);
    DESCRIBE(MissionDetails);
    DESCRIBE(MissionController);
    DESCRIBE(MissionsCargo);
    DESCRIBE(MissionsConstruction);
    DESCRIBE(MissionsDemolition);
    DESCRIBE(MissionsGeneric);
    DESCRIBE(MissionsGround);
    DESCRIBE(MissionsHints);
    DESCRIBE(MissionsRaces);
    DESCRIBE(MissionsStory);
    DESCRIBE(PracticeYard);
    DESCRIBE(MissionsTriggers);
}
