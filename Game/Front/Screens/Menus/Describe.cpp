/*
 * Lists the menu windows and their two buttons for registration, one entry per class.
 */
#include "Engine/Types/Describe.h"

void DescribeMenus(Engine::Types& types)
{
    DESCRIBE(AdBrakeWindow);
    DESCRIBE(LanguageButton);
    DESCRIBE(LanguageWindow);
    DESCRIBE(MainMenuWindow);
    DESCRIBE(QuestionWindow);
    DESCRIBE(RateMeWindow);
    DESCRIBE(SettingsWindow);
    DESCRIBE(UsercentricsButton);
}
