/*
 * Gathers the registration of the money and reward components in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeRewardSpots(Engine::Types& types)
{
    DESCRIBE(MoneyPile);
    DESCRIBE(ATMController);
    DESCRIBE(MoneyStacks);
    DESCRIBE(OfflineEarningsOnScene);
    DESCRIBE(VideoRewardOnScene);
}
