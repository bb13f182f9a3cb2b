/*
 * Registers the two achievement types with the engine's type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeEconomyAchievements(Engine::Types& types)
{
    DESCRIBE(AchievementParameters);
    DESCRIBE(Achievements);
}
