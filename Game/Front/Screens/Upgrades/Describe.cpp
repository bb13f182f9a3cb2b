/*
 * Gathers the type descriptions of the upgrade buttons into one call.
 */
#include "Engine/Types/Describe.h"

void DescribeUpgradeButtons(Engine::Types& types)
{
    DESCRIBE(UIUpgradeButton);
    DESCRIBE(UIUpgradeButtonsChunks);
    DESCRIBE(UIUpgradeButtonsController);
}
