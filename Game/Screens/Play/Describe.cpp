/*
 * Hands five types of the play screens to the type registry.
 */
#include "Engine/Types/Describe.h"

void DescribePlayScreens(Engine::Types& types)
{
    DESCRIBE(GameplayUserInterface);
    DESCRIBE(GameplayWindow);
    DESCRIBE(LoadingWindow);
    DESCRIBE(ResourcesHUD);
    DESCRIBE(UpgradeEffects);
}
