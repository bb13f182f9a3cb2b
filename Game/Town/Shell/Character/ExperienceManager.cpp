/*
 * Counts experience and turns it into levels. Gains only add to currentXP; OnUpdate compares it
 * with targetXP and calls LevelUp, which carries the surplus over. ShowLevel also works out
 * targetXP, so it has to run after each change of currentLevel.
 */
#include "Game/Town/Shell/Character/ExperienceManager.h"

#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Controls/GameInput.h"

#include <cmath>
#include <string>

int ExperienceManager::RequiredExperience() const
{
    // With the default multipliers level 1 adds 332 and level 2 adds 367: the results are 332 / 4
    // = 83 and 699 / 4 = 174, rounded down. Level 0 gives 0.
    float sum = 0;
    for (int level = 1; level <= currentLevel; level++) {
        const auto n = static_cast<float>(level);
        sum += std::floor(n + additionMultiplier * std::pow(powerMultiplier, n / divisionMultiplier));
    }
    return static_cast<int>(sum) / 4;
}

void ExperienceManager::GainExperienceScalable(float xpGained, int passedLevel)
{
    // At level 5 a passed level 3 makes 24 out of 20. A passed level above the current one brings
    // no bonus, but no loss either.
    const auto ahead = static_cast<float>(std::max(currentLevel - passedLevel, 0));
    currentXP += xpGained * (1 + 0.1f * ahead);
}

void ExperienceManager::LevelUp()
{
    currentLevel++;
    FillBars(0);
    // The old target has to be taken off before ShowLevel sets the next: 100 at a target of 83
    // leaves 17.
    currentXP = static_cast<float>(RoundToInt(currentXP - targetXP));
    ShowLevel();
}

void ExperienceManager::OnStart()
{
    // The target may be 0, as it is for level 0, and must not divide then.
    FillBars(targetXP > 0 ? currentXP / targetXP : 0);
    ShowLevel();
}

void ExperienceManager::OnUpdate()
{
    if (Input::WasPressed(Key::M) && GameInput::IsPlayerInControl())
        GainExperienceFlatRate(20);
    // At most one level a frame; a gain worth several is worked off over the following frames.
    if (currentXP > targetXP)
        LevelUp();
}

void ExperienceManager::ShowLevel()
{
    targetXP = static_cast<float>(RequiredExperience());
    if (currentLevelText)
        currentLevelText->text = std::to_string(currentLevel);
    if (nextLevelText)
        nextLevelText->text = std::to_string(currentLevel + 1);
}

void ExperienceManager::FillBars(float share)
{
    for (const auto& bar : {backXpBar, frontXpBar}) {
        if (bar)
            bar->fillAmount = share;
    }
}

void DescribeExperienceManager(Engine::Types& types)
{
    types.Add<ExperienceManager>("ExperienceManager")
        .Base<Component>()
        .Field("currentXP", &ExperienceManager::currentXP)
        .Field("targetXP", &ExperienceManager::targetXP)
        .Field("currentLevel", &ExperienceManager::currentLevel)
        .Field("additionMultiplier", &ExperienceManager::additionMultiplier)
        .Field("powerMultiplier", &ExperienceManager::powerMultiplier)
        .Field("divisionMultiplier", &ExperienceManager::divisionMultiplier)
        .Field("backXpBar", &ExperienceManager::backXpBar)
        .Field("frontXpBar", &ExperienceManager::frontXpBar)
        .Field("currentLevelText", &ExperienceManager::currentLevelText)
        .Field("nextLevelText", &ExperienceManager::nextLevelText);
}
