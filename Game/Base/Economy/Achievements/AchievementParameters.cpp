/*
 * Keeps an achievement's progress in the preferences under keys built from nameLocKey, so the
 * record itself holds only settings and its setters can be const. Counter, claim flag and tier are
 * separate entries; target and reward are worked out from the stored tier at each call. Records
 * come from JSON through ReadRecord, which turns away those whose targets the getters could not
 * use.
 */
#include "Game/Base/Economy/Achievements/AchievementParameters.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"

#include <algorithm>
#include <memory>

namespace {

constexpr int StoredTrue = 5;
constexpr int HighestReward = 7;
constexpr float SecondsInMinute = 60;
constexpr float MetresInKilometre = 1000;

StoredValue<float> Counter(const std::string& key)
{
    return {"CurrentValue" + key};
}

StoredFlag Waits(const std::string& key)
{
    return {"WaitForClaim" + key, StoredTrue};
}

StoredValue<int> Tier(const std::string& key)
{
    return {"TargetIndex" + key};
}

std::unique_ptr<AchievementParameters> ReadRecord(const std::string& path, const std::string& content)
{
    auto record = Engine::SceneReader::ReadNewAsset<AchievementParameters>(path, content);
    if (!record)
        return nullptr;
    // The test for empty must stay first, since the minimum of an empty range is undefined.
    // GetTargetValue also relies on at least one target.
    if (record->targetValues.empty() || std::ranges::min(record->targetValues) <= 0) {
        Log::Error(path + ": an achievement needs targets above 0.");
        return nullptr;
    }
    return record;
}

} // namespace

float AchievementParameters::CurrentValue() const
{
    return Counter(nameLocKey).Get();
}

void AchievementParameters::SetCurrentValue(float value) const
{
    Engine::Preferences::SetCounter(Counter(nameLocKey).key, value);
}

bool AchievementParameters::WaitForClaim() const
{
    return Waits(nameLocKey).Get();
}

void AchievementParameters::SetWaitForClaim(bool value) const
{
    Waits(nameLocKey).Set(value);
}

int AchievementParameters::TargetIndex() const
{
    return Tier(nameLocKey).Get();
}

void AchievementParameters::SetTargetIndex(int value) const
{
    Tier(nameLocKey).Set(value);
}

float AchievementParameters::GetTargetValue() const
{
    // Negative tiers are raised to 0 before the conversion to an unsigned type, which would make
    // them huge. With three targets, tier 5 gives min(5, 2) = 2, the last one.
    return targetValues.at(std::min<std::size_t>(std::max(TargetIndex(), 0), targetValues.size() - 1));
}

int AchievementParameters::GetReward() const
{
    // Tier 0 counts as 1 and tiers from 6 up as 7. With a multiplier of 1.5, tier 2 gives 3 * 1.5
    // = 4.5, which rounds to the even 4.
    const int diamonds = std::clamp(TargetIndex(), 0, HighestReward - 1) + 1;
    return Amounts::Whole(Amounts::RoundedTo(1, Achievements::RewardMultiplier() * static_cast<float>(diamonds)));
}

std::string AchievementParameters::Formatted(float value) const
{
    // Minutes win if both switches are set. 150 seconds become 2.5 and show as "2".
    if (minutes || km)
        value /= minutes ? SecondsInMinute : MetresInKilometre;
    return std::to_string(Amounts::Whole(value));
}

void DescribeAchievementParameters(Engine::Types& types)
{
    types.Add<AchievementParameters>("AchievementParameters")
        .Field("nameLocKey", &AchievementParameters::nameLocKey)
        .Field("descriptionLocKey", &AchievementParameters::descriptionLocKey)
        .Field("minutes", &AchievementParameters::minutes)
        .Field("km", &AchievementParameters::km)
        .Field("targetValues", &AchievementParameters::targetValues)
        .Field("icon", &AchievementParameters::icon);
    Resources::SetLoader<AchievementParameters>({".json"}, ReadRecord);
}
