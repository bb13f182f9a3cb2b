/*
 * Gathers the descriptions of the play screens' types into one call.
 */
#include "Engine/Types/Describe.h"

void DescribePlayScreens(Engine::Types& types)
{
    DESCRIBE(DesktopControls);
    DESCRIBE(GameplayUserInterface);
    DESCRIBE(GameplayWindow);
    DESCRIBE(HurtFlash);
    DESCRIBE(LoadingWindow);
    DESCRIBE(ResourcesHUD);
    DESCRIBE(UpgradeEffects);
}
