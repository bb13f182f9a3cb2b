/*
 * Shows one achievement and takes the player's claim for it. SetData must come first, since
 * UpdateView and ClaimButton use the record unchecked. The entry refers to the record instead of
 * copying it, so each UpdateView shows its present values. The texts are finished when the labels
 * get them, so a change of language needs another UpdateView.
 */
#include "Game/Front/Screens/Achievements/UIAchievementEntry.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/AchievementParameters.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/FillIn.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Achievements/AchievementsWindow.h"
#include "UI/Controls/Label.h"

using Utils::Localizations::LocalizeString::GetLocalize;

namespace {

// The target value takes the place of {X}: "Win {X} fights" with a target of 20 becomes "Win 20
// fights".
std::string Description(const AchievementParameters& record)
{
    return FillIn(
        GetLocalize(record.descriptionLocKey, record.descriptionLocKey), "{X}", record.GetTargetValueFormatted());
}

} // namespace

void UIAchievementEntry::SetData(const AchievementParameters& record)
{
    achievementParameters = &record;
    UpdateView();
}

void UIAchievementEntry::UpdateView()
{
    const AchievementParameters& record = *achievementParameters;
    nameLabel->SetTextDirectly(GetLocalize("achievement." + record.nameLocKey, record.nameLocKey));
    descriptionLabel->SetTextDirectly(Description(record));
    icon->texture = record.icon;
    if (progressLabel) {
        // Reads like "30/100", and is hidden once the achievement is completed, when
        // completedLabel appears instead.
        progressLabel->SetTextDirectly(record.GetCurrentValueFormatted() + "/" + record.GetTargetValueFormatted());
        progressLabel->Object().SetActive(!record.IsCompleted());
    }
    if (completedLabel)
        completedLabel->Object().SetActive(record.IsCompleted());
    if (rewardAmountLabel)
        rewardAmountLabel->SetContent(record.GetReward());
    // A value past the target, such as 150 of 100, still gives just a full bar.
    if (progressFill)
        progressFill->fillAmount = Clamp01(record.CurrentValue() / record.GetTargetValue());
    // The button is there only between completion and claim.
    SetActive(claimButton, record.WaitForClaim());
}

void UIAchievementEntry::ClaimButton()
{
    Achievements::ClaimAchievement(achievementParameters->nameLocKey);
    // Without an open list the claim goes through all the same, only without confetti.
    if (const auto* window = FindWindow<AchievementsWindow>())
        window->Celebrate();
    // Brings the button and labels up to date now, not at the next refresh of the list.
    UpdateView();
}

void DescribeUIAchievementEntry(Engine::Types& types)
{
    types.Add<UIAchievementEntry>("UIAchievementEntry")
        .Base<Component>()
        .Field("nameLabel", &UIAchievementEntry::nameLabel)
        .Field("descriptionLabel", &UIAchievementEntry::descriptionLabel)
        .Field("icon", &UIAchievementEntry::icon)
        .Field("progressLabel", &UIAchievementEntry::progressLabel)
        .Field("completedLabel", &UIAchievementEntry::completedLabel)
        .Field("rewardAmountLabel", &UIAchievementEntry::rewardAmountLabel)
        .Field("progressFill", &UIAchievementEntry::progressFill)
        .Field("claimButton", &UIAchievementEntry::claimButton)
        .Operation("ClaimButton", &UIAchievementEntry::ClaimButton);
}
