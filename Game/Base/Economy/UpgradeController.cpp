/*
 * Turns stored upgrade levels into prices, rewards and the multipliers that play reads. Levels
 * live in the preferences; the derived values live in the current World and are refreshed by
 * UpdateParameters, for all upgrades in OnStart and for one in Upgrade::IncreaseUpgrade. Prices
 * and rewards are evaluated from the curves at each call. A level stored with SetUpgradeLevel
 * alone leaves the derived values as they were until UpdateParameters runs.
 */
#include "Game/Base/Economy/UpgradeController.h"

#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Sounds.h"

#include <algorithm>
#include <ranges>

using Amounts::RoundedTo;
using Engine::Preferences;

namespace {

// Both how many upgrades from the front of the list are summed and what the sums are divided by,
// so the order of the list matters.
constexpr std::size_t RewardingUpgrades = 3;
constexpr float MissionFactor = 2.1f;

std::string SoundOf(int index)
{
    return "upgrade_" + std::to_string(index);
}

// These starting values hold until UpdateParameters replaces them; multipliers of 1 change nothing
// before a controller has started.
struct Statics {
    Event<const std::string&> onUpgradeIncreased;
    Event<> onUpdateHealth;
    float earningsMultiplier = 1;
    float powerMultiplier = 1;
    float healthValue = 1;
    float loadoutValue = 0;
    float engineUpgradeLvl = 0;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

Event<const std::string&>& UpgradeController::OnUpgradeIncreased()
{
    return TheStatics().onUpgradeIncreased;
}

Event<>& UpgradeController::OnUpdateHealth()
{
    return TheStatics().onUpdateHealth;
}

float& UpgradeController::earningsMultiplier()
{
    return TheStatics().earningsMultiplier;
}

float& UpgradeController::powerMultiplier()
{
    return TheStatics().powerMultiplier;
}

float& UpgradeController::healthValue()
{
    return TheStatics().healthValue;
}

float& UpgradeController::loadoutValue()
{
    return TheStatics().loadoutValue;
}

float& UpgradeController::engineUpgradeLvl()
{
    return TheStatics().engineUpgradeLvl;
}

int Upgrade::UpgradeLevel() const
{
    // Sounds share this prefix but end in the index, while this key ends in the name. Renaming an
    // upgrade therefore loses its stored level.
    return Preferences::GetInt("upgrade_" + upgradeName);
}

void Upgrade::SetUpgradeLevel(int level)
{
    Preferences::SetInt("upgrade_" + upgradeName, level);
}

void Upgrade::IncreaseUpgrade(int value)
{
    // Sum cannot overflow, and the clamp then keeps the range: level 199 plus 5 is stored as 200,
    // and a negative value lowers the level no further than 0.
    SetUpgradeLevel(std::clamp(Amounts::Sum(UpgradeLevel(), value), 0, Upgrade::TopLevel));
    // The derived values are refreshed first, so listeners of OnUpgradeIncreased already find the
    // new ones.
    if (UpgradeController::Instance)
        UpgradeController::Instance->UpdateParameters(upgradeName);
    UpgradeController::OnUpgradeIncreased().Raise(upgradeName);
    PlaySound(SoundOf(index));
}

void UpgradeController::OnStart()
{
    for (const Upgrade& upgrade : upgrades)
        UpdateParameters(upgrade.upgradeName);
}

// The pointer leads into the upgrades vector and lasts only until that vector is resized. With
// duplicate names the first entry wins.
Upgrade* UpgradeController::GetUpgrade(std::string_view upgradeName)
{
    const auto found = std::find_if(
        upgrades.begin(), upgrades.end(), [&](const Upgrade& upgrade) { return upgrade.upgradeName == upgradeName; });
    if (found != upgrades.end())
        return &*found;
    Log::Error("There is no upgrade \"" + std::string(upgradeName) + "\".");
    return nullptr;
}

int UpgradeController::GetUpgradeLevel(std::string_view upgradeName)
{
    const Upgrade* upgrade = GetUpgrade(upgradeName);
    return upgrade ? upgrade->UpgradeLevel() : 0;
}

float UpgradeController::GetUpgradeValue(std::string_view upgradeName)
{
    const Upgrade* upgrade = GetUpgrade(upgradeName);
    return upgrade ? upgrade->GetUpgradeValue() : 0;
}

// "turbo" follows the average of all levels, in place of its own.
float UpgradeController::Scaled(const Curve& curve, std::string_view upgradeName)
{
    // Decided before the lookup, so "turbo" needs no entry of its own here and no cost multiplier
    // applies to it.
    if (upgradeName == "turbo")
        return RoundedTo(10, curve.Evaluate(GetAvgUpgradeLevel(true)));
    const Upgrade* upgrade = GetUpgrade(upgradeName);
    // A curve value of 103 with a multiplier of 1.2 gives 123.6, which rounds to 125.
    return upgrade ? RoundedTo(5, curve.Evaluate(static_cast<float>(upgrade->UpgradeLevel())) * upgrade->costMultiplier)
                   : 0;
}

float UpgradeController::GetCost(std::string_view upgradeName)
{
    return Scaled(upgradeCostCurve, upgradeName);
}

float UpgradeController::GetCost(std::string_view upgradeName, int fromLevel, int toLevel)
{
    const Upgrade* upgrade = GetUpgrade(upgradeName);
    float sum = 0;
    // Rounding waits for the whole sum, so the total can differ from single prices added up: two
    // levels at 52 give 104 and round to 105, though each alone rounds to 50. The sum stays 0 when
    // fromLevel is above toLevel or the name is unknown.
    for (int level = fromLevel; upgrade && level <= toLevel; level++)
        sum += upgradeCostCurve.Evaluate(static_cast<float>(level)) * upgrade->costMultiplier;
    return RoundedTo(5, sum);
}

float UpgradeController::GetReward(std::string_view upgradeName)
{
    return Scaled(rewardCurve, upgradeName);
}

float UpgradeController::SumOfRewards()
{
    float sum = 0;
    for (std::size_t i = 0; i < std::min(upgrades.size(), RewardingUpgrades); i++)
        sum += GetReward(upgrades[i].upgradeName);
    return sum;
}

float UpgradeController::GetDefaultReward()
{
    // Rewards of 100, 150 and 200 give 450 / 3 = 150. GetMissionReward makes 450 * 2.1 / 3 = 315
    // of the same sum.
    return SumOfRewards() / RewardingUpgrades;
}

float UpgradeController::GetMissionReward()
{
    return SumOfRewards() * MissionFactor / RewardingUpgrades;
}

float UpgradeController::GetAvgCost()
{
    float sum = 0;
    for (std::size_t i = 0; i < std::min(upgrades.size(), RewardingUpgrades); i++)
        sum += GetCost(upgrades[i].upgradeName);
    return sum / RewardingUpgrades;
}

float UpgradeController::GetAvgUpgradeLevel(bool all) const
{
    // With all set, the mean covers the whole list, including the own level of a listed "turbo";
    // otherwise the divisor is 3. It can be 0 only for an empty list, which the last line guards
    // against.
    const std::size_t count = all ? upgrades.size() : RewardingUpgrades;
    int sum = 0;
    for (std::size_t i = 0; i < std::min(upgrades.size(), count); i++)
        sum += upgrades[i].UpgradeLevel();
    return count ? static_cast<float>(sum) / static_cast<float>(count) : 0;
}

void UpgradeController::IncreaseUpgrade(int index, int value)
{
    // The index is a place in the vector, not Upgrade::index, which only names the sound. Negative
    // values must be caught before the cast to an unsigned type.
    if (index < 0 || index >= static_cast<int>(upgrades.size())) {
        Log::Error("There is no upgrade at place " + std::to_string(index) + ".");
        return;
    }
    PlaySound(SoundOf(index));
    upgrades[static_cast<std::size_t>(index)].IncreaseUpgrade(value);
}

void UpgradeController::UpdateParameters(std::string_view upgradeName)
{
    const Upgrade* upgrade = GetUpgrade(upgradeName);
    if (!upgrade)
        return;
    const float value = upgrade->GetUpgradeValue();
    // "engine" passes on its level itself, the others the value of their curve. Names not listed
    // here, such as "turbo", change no derived value.
    if (upgradeName == "power")
        powerMultiplier() = value;
    else if (upgradeName == "earnings")
        earningsMultiplier() = value;
    else if (upgradeName == "loadout")
        loadoutValue() = value;
    else if (upgradeName == "engine")
        engineUpgradeLvl() = static_cast<float>(upgrade->UpgradeLevel());
    if (upgradeName != "health")
        return;
    // Set before the event, so that listeners read the new health.
    healthValue() = value;
    OnUpdateHealth().Raise();
}

void UpgradeController::LogReward() const
{
    constexpr float level = 50;
    constexpr int counted = 3;
    float sum = 0;
    // Each price is rounded before averaging, as Scaled does for a single one. A list shorter than
    // three is simply taken whole.
    for (const Upgrade& upgrade : upgrades | std::views::take(counted))
        sum += RoundedTo(5, upgradeCostCurve.Evaluate(level) * upgrade.costMultiplier);
    Log::Error(Format("Avg Cost: {0}", sum / counted));
}

void DescribeUpgradeController(Engine::Types& types)
{
    // Levels are not among the fields, since they come from the preferences.
    types.Add<Upgrade>("Upgrade")
        .Field("index", &Upgrade::index)
        .Field("upgradeName", &Upgrade::upgradeName)
        .Field("costMultiplier", &Upgrade::costMultiplier)
        .Field("upgradeCurve", &Upgrade::upgradeCurve);
    types.Add<UpgradeController>("UpgradeController")
        .Base<Component>()
        .Field("upgrades", &UpgradeController::upgrades)
        .Field("upgradeCostCurve", &UpgradeController::upgradeCostCurve)
        .Field("rewardCurve", &UpgradeController::rewardCurve);
}
