/*
 * Registers the components of the achievement screens in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeAchievementScreens(Engine::Types& types)
{
    DESCRIBE(AchievementsDot);
    DESCRIBE(AchievementsWindow);
    DESCRIBE(NotificationsWindow);
    DESCRIBE(UIAchievementEntry);
}
