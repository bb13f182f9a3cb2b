/*
 * Passes the type registry on to the descriptions of the shared widgets.
 */
#include "Engine/Types/Describe.h"

void DescribeScreenWidgets(Engine::Types& types)
{
    DESCRIBE(UIMoneyAnimation);
    DESCRIBE(UIResources);
    DESCRIBE(UIVideoRewardButton);
    DESCRIBE(WaitingWindow);
}
