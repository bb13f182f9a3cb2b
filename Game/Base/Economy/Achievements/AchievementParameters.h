#pragma once

#include "Engine/Objects/Resources.h"
#include "Game/Base/Names.h"

#include <string>
#include <vector>

// One achievement, as a file in Content/Achievements: a counter that climbs a ladder of targets. Its progress is stored
// at once, though the file may follow a minute later.
class AchievementParameters final : public Engine::Asset {
public:
    // Since the last claim.
    float CurrentValue() const;
    void SetCurrentValue(float value) const;
    bool WaitForClaim() const;
    void SetWaitForClaim(bool value) const;
    // Tiers claimed so far.
    int TargetIndex() const;
    void SetTargetIndex(int value) const;

    bool IsCompleted() const { return CurrentValue() >= GetTargetValue(); }
    // Past the last tier the last target repeats.
    float GetTargetValue() const;
    // Red diamonds for the present tier.
    int GetReward() const;
    // Whole minutes, kilometres or counts.
    std::string GetCurrentValueFormatted() const { return Formatted(CurrentValue()); }
    std::string GetTargetValueFormatted() const { return Formatted(GetTargetValue()); }

    std::string nameLocKey;          // What feeders call it.
    std::string descriptionLocKey;   // In its text, "{X}" stands for the target.
    bool minutes = false;            // It counts seconds.
    bool km = false;                 // It counts metres.
    std::vector<float> targetValues; // At least one, each above 0.
    Ref<Texture> icon;

private:
    std::string Formatted(float value) const;
};
