/*
 * Works out the money of a pile from a stored start time instead of a stored sum. Pausing or
 * quitting sets that time, and the share of twelve hours gone since then gives both the reward and
 * the fullness. Collecting deletes it through Empty, so the pile stays empty until the next pause
 * or end. The time is stored under uniqueKeyName, so two piles with the same name would share it.
 */
#include "Game/Town/RewardSpots/OfflineEarningsOnScene.h"

#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"

#include <cmath>

namespace {

constexpr std::chrono::duration<double> FillTime = std::chrono::hours(12);
constexpr float LeastProgress = 0.04f; // Below it, nothing is offered.
constexpr float RewardStep = 50;

} // namespace

std::optional<UtcTime::Moment> OfflineEarningsOnScene::OfflineEarningsStartTime() const
{
    return UtcTime::Read(Preferences::GetText(StorageKey()));
}

void OfflineEarningsOnScene::SetOfflineEarningsStartTime(std::optional<UtcTime::Moment> value)
{
    if (value)
        Preferences::SetText(StorageKey(), UtcTime::Write(*value));
    else
        Preferences::Delete(StorageKey());
}

std::chrono::microseconds OfflineEarningsOnScene::OfflineEarningsTimeSpan() const
{
    const auto start = OfflineEarningsStartTime();
    return start ? UtcTime::Now() - *start : std::chrono::microseconds::zero();
}

float OfflineEarningsOnScene::OfflineEarningsProgress() const
{
    // Six hours give 0.5. The value is not limited here, so those who use it must clamp it.
    return static_cast<float>(OfflineEarningsTimeSpan() / FillTime);
}

int OfflineEarningsOnScene::GetReward() const
{
    const float full = std::trunc(UpgradeController::DefaultReward());
    // Rounded up to the next step: with a default reward of 500 and a progress of 0.25, 125 / 50 =
    // 2.5 becomes 3, which pays 150.
    return Amounts::Whole(std::ceil(full * Clamp01(OfflineEarningsProgress()) / RewardStep) * RewardStep);
}

float OfflineEarningsOnScene::Fullness() const
{
    const float progress = OfflineEarningsProgress();
    // The least progress is reached after about 29 minutes. The reward alone would not hold the
    // pile back, since rounding up makes it a full step almost at once.
    return progress >= LeastProgress && GetReward() > 0 ? Clamp01(progress) : 0;
}

void OfflineEarningsOnScene::OnStart()
{
    Listen(ApplicationPauseHelper::ApplicationPausedEvent(), [this](bool paused) { OnApplicationPaused(paused); });
    // On a desktop the game can end without having been in the background.
    Listen(World::Current().Quitting, [this] { OnApplicationPaused(true); });
    MoneyPile::OnStart();
}

void OfflineEarningsOnScene::OnApplicationPaused(bool paused)
{
    // A start time that already runs is kept, so that pausing again does not begin the filling
    // anew.
    const auto start = OfflineEarningsStartTime();
    // One in the future was taken from a clock that was ahead.
    if (paused && (!start || *start > UtcTime::Now()))
        SetOfflineEarningsStartTime(UtcTime::Now());
}

void DescribeOfflineEarningsOnScene(Engine::Types& types)
{
    types.Add<OfflineEarningsOnScene>("OfflineEarningsOnScene")
        .Base<MoneyPile>()
        .Field("uniqueKeyName", &OfflineEarningsOnScene::uniqueKeyName);
}
