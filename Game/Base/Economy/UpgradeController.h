#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

// One thing that the player buys levels of. The level is stored.
struct Upgrade {
    static constexpr int TopLevel = 200;

    int UpgradeLevel() const;
    void SetUpgradeLevel(int level); // Stores it, and tells nobody.
    // Holds the result between 0 and the top level, then tells the derived values and the listeners.
    void IncreaseUpgrade(int value);
    float GetUpgradeValue() const { return upgradeCurve.Evaluate(static_cast<float>(UpgradeLevel())); }

    int index = 0; // Names its sound.
    std::string upgradeName;
    float costMultiplier = 1; // Of its price and its reward.
    Curve upgradeCurve;       // From level to effect.
};

// Prices of upgrades, what their levels are worth in play, and the reward on which most payouts of the game are based.
// One in the game scene. The first three upgrades set the rewards.
class UpgradeController final : public Component {
public:
    static inline Ref<UpgradeController> Instance;
    static Event<const std::string&>& OnUpgradeIncreased();
    static Event<>& OnUpdateHealth();

    // From the levels, once a controller has started.
    static float& earningsMultiplier();
    static float& powerMultiplier();
    static float& healthValue();
    static float& loadoutValue();
    static float& engineUpgradeLvl();

    // None for an unknown name, which is also logged; the operations below then answer 0 or do nothing.
    Upgrade* GetUpgrade(std::string_view upgradeName);
    int GetUpgradeLevel(std::string_view upgradeName);
    float GetUpgradeValue(std::string_view upgradeName);

    // Of the next level.
    float GetCost(std::string_view upgradeName);
    // Of all levels from one to another, both included.
    float GetCost(std::string_view upgradeName, int fromLevel, int toLevel);
    float GetReward(std::string_view upgradeName);
    float GetDefaultReward();
    // That of the Instance; 0 without one.
    static float DefaultReward() { return Instance ? Instance->GetDefaultReward() : 0; }
    float GetMissionReward();
    float GetAvgCost();
    float GetAvgUpgradeLevel(bool all) const;

    void IncreaseUpgrade(int index, int value);
    void UpdateParameters(std::string_view upgradeName);
    // For whoever tunes the curves: logs the mean price of the first three upgrades at level 50.
    void LogReward() const;

    void OnWake() override { Instance = this; }
    void OnStart() override;

    std::vector<Upgrade> upgrades;
    Curve upgradeCostCurve; // From level to base price.
    Curve rewardCurve;      // From level to base reward.

private:
    float Scaled(const Curve& curve, std::string_view upgradeName);
    float SumOfRewards();
};
