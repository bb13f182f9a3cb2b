/*
 * Puts the descriptions of the HUD components behind one function, so that one call registers
 * them.
 */
#include "Engine/Types/Describe.h"

void DescribeKitHud(Engine::Types& types)
{
    DESCRIBE(UIBuildInfoText);
    DESCRIBE(UIHUD);
    DESCRIBE(UIInGame);
    DESCRIBE(UIInteraction);
    DESCRIBE(LoadingScreen);
    DESCRIBE(PlayerMiniMapCircle);
    DESCRIBE(UIWaypoint);
}
