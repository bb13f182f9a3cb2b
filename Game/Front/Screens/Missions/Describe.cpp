/*
 * Gathers the type descriptions of the mission screens in one call, with one line for each type.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionScreens(Engine::Types& types)
{
    DESCRIBE(MissionSequences);
    DESCRIBE(MissionWindow);
    DESCRIBE(MissionsWindow);
    DESCRIBE(PhoneHUD);
    DESCRIBE(ResultsWindow);
    DESCRIBE(UIMission);
    DESCRIBE(VideoMultiplierAnimationBase);
    DESCRIBE(VideoMultiplierZRotatingAnimation);
}
