/*
 * Registers the reward spots that scenes can hold.
 */
#include "Engine/Types/Describe.h"

void DescribeEconomyRewardSpots(Engine::Types& types)
{
    DESCRIBE(MoneyStacks);
    DESCRIBE(VideoRewardOnScene);
}
