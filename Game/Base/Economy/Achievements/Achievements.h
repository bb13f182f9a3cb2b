#pragma once

#include "Game/Base/Names.h"

#include <string_view>
#include <vector>

class AchievementParameters;

// The achievements of a title, which the whole game feeds by their keys. One in the game scene; without it nothing is
// counted.
class Achievements final : public Component {
public:
    static inline Ref<Achievements> Instance;

    // A tier's target is reached. It does not wait for its claim yet.
    static Event<const AchievementParameters&>& OnCompleted();
    static float& RewardMultiplier();
    // Something was completed since the player last looked. Stored.
    static bool ShowAttentionIcons();
    static void SetShowAttentionIcons(bool value);
    static Event<>& OnAttentionSet();

    // True when this completed a tier. A key that the title lacks is ignored.
    static bool IncreaseAchievement(std::string_view name, float value);
    // Pays the present tier and begins the next, whether it was reached or not.
    static void ClaimAchievement(std::string_view name);

    void OnWake() override { Instance = this; }

    std::vector<Ref<AchievementParameters>> achievements;
    bool blockAchievements = false; // Nothing is counted.

private:
    static const AchievementParameters* Find(std::string_view name);
};
