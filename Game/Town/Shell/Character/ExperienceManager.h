#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class Label;
class Picture;
} // namespace Engine

// Experience gathers in a bar; a full bar is a level.
class ExperienceManager final : public Component {
public:
    void GainExperienceFlatRate(float xpGained) { currentXP += xpGained; }
    // Worth a tenth more for every level above the one that was passed.
    void GainExperienceScalable(float xpGained, int passedLevel);
    void LevelUp();

    void OnStart() override;
    void OnUpdate() override;

    float currentXP = 0;
    float targetXP = 100;
    int currentLevel = 0;
    // Each level n costs (n + additionMultiplier * powerMultiplier ^ (n / divisionMultiplier)) / 4 more than the last.
    float additionMultiplier = 300;
    float powerMultiplier = 2;
    float divisionMultiplier = 7;
    Ref<Engine::Picture> backXpBar;
    Ref<Engine::Picture> frontXpBar;
    Ref<Engine::Label> currentLevelText;
    Ref<Engine::Label> nextLevelText;

private:
    int RequiredExperience() const;
    void ShowLevel();
    void FillBars(float share);
};
