#pragma once

#include "Game/Base/Economy/UtcTime.h"
#include "Game/Town/RewardSpots/MoneyPile.h"
#include "Game/Town/Shell/Placement/UniqueKeyNameInterface.h"

#include <utility>

// A pile that begins to fill when the game goes to the background or ends, and holds one default reward twelve hours
// later.
class OfflineEarningsOnScene final : public MoneyPile, public UniqueKeyNameInterface {
public:
    std::string uniqueKeyName;

    void SetUniqueKeyName(std::string name) override { uniqueKeyName = std::move(name); }

    // None while it is not filling. Stored.
    std::optional<UtcTime::Moment> OfflineEarningsStartTime() const;
    void SetOfflineEarningsStartTime(std::optional<UtcTime::Moment> value);
    std::chrono::microseconds OfflineEarningsTimeSpan() const;
    // 1 when it is full, and more after that.
    float OfflineEarningsProgress() const;
    int GetReward() const override;
    float Fullness() const override;

    void OnStart() override;

protected:
    BonusType Purpose() const override { return BonusType::video_offline_earnings; }
    void Empty() override { SetOfflineEarningsStartTime(std::nullopt); }

private:
    std::string StorageKey() const { return "OfflineEarningsStartTime_" + uniqueKeyName; }
    void OnApplicationPaused(bool paused);
};
