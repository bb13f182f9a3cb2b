/*
 * Gathers the screens' type descriptions under one call; entries such as ScreenKit and Menus are
 * groups that list their own classes.
 */
#include "Engine/Types/Describe.h"

void DescribeScreens(Engine::Types& types)
{
    DESCRIBE(ScreenKit);
    DESCRIBE(ScreenWidgets);
    DESCRIBE(CharacterScreens);
    DESCRIBE(MissionScreens);
    DESCRIBE(Stores);
    DESCRIBE(UpgradeButtons);
    DESCRIBE(PlayScreens);
    DESCRIBE(ScreenTexts);
    DESCRIBE(AchievementScreens);
    DESCRIBE(Menus);
    DESCRIBE(WheelScreens);
}
