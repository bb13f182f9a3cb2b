/*
 * Keeps a stored sum that AddReward raises up to Capacity and Empty sets back to 0. The reward is
 * that sum itself, while the fullness is its share of a capacity worked out afresh from the
 * current default reward.
 */
#include "Game/Town/RewardSpots/VideoRewardOnScene.h"

#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"

#include <algorithm>

namespace {

constexpr const char* AmountKey = "_AmountRewardGranted";
constexpr float RewardsInFullPile = 10;

} // namespace

int VideoRewardOnScene::AmountRewardGranted() const
{
    return Preferences::GetInt(uniqueId + AmountKey);
}

void VideoRewardOnScene::SetAmountRewardGranted(int value)
{
    Preferences::SetInt(uniqueId + AmountKey, value);
}

int VideoRewardOnScene::Capacity()
{
    return Amounts::Whole(RewardsInFullPile * UpgradeController::DefaultReward());
}

void VideoRewardOnScene::AddReward(float reward)
{
    const int sum = Amounts::Sum(AmountRewardGranted(), Amounts::Whole(reward));
    // With a default reward of 200 the capacity is 2000, so adding 150 to 1900 leaves 2000.
    SetAmountRewardGranted(std::max(0, std::min(sum, Capacity())));
}

float VideoRewardOnScene::Fullness() const
{
    // The divisor is at least 1, so that a capacity of 0 does not divide by zero.
    return Clamp01(static_cast<float>(AmountRewardGranted()) / static_cast<float>(std::max(Capacity(), 1)));
}

void DescribeVideoRewardOnScene(Engine::Types& types)
{
    types.Add<VideoRewardOnScene>("VideoRewardOnScene")
        .Base<MoneyPile>()
        .Field("uniqueId", &VideoRewardOnScene::uniqueId);
}
