#include "Engine/Types/Describe.h"

void DescribeEconomyRewardSpots(Engine::Types& types)
{
    DESCRIBE(MoneyPile);
    DESCRIBE(ATMController);
    DESCRIBE(MoneyStacks);
    DESCRIBE(OfflineEarningsOnScene);
    DESCRIBE(VideoRewardOnScene);
}
