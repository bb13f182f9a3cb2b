#pragma once

#include "Game/Town/RewardSpots/MoneyPile.h"

#include <string>

// A pile of money that others fill, as the smelter does.
class VideoRewardOnScene final : public MoneyPile {
public:
    std::string uniqueId;

    const std::string& Id() const { return uniqueId; }
    // The money in the pile. Stored.
    int AmountRewardGranted() const;
    void SetAmountRewardGranted(int value);
    // Ten default rewards.
    static int Capacity();
    // The fraction is dropped, and so is what does not fit.
    void AddReward(float reward);

    int GetReward() const override { return AmountRewardGranted(); }
    float Fullness() const override;

protected:
    BonusType Purpose() const override { return BonusType::video_multiplier_reward; }
    void Empty() override { SetAmountRewardGranted(0); }
};
