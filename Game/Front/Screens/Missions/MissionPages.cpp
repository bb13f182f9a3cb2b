/*
 * Gives the mission pages their texts, their rewards and their way out. The current mission is
 * read from MissionController at each call, with null or 0 when there is no controller.
 * CountOutcome records how the attempt ended, and Leave closes the page and, after a win, hands
 * over to MissionSequences.
 */
#include "Game/Front/Screens/Missions/MissionPages.h"

#include "Engine/Base/Random.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/EventManager.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Missions/MissionSequences.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "UI/Controls/Label.h"

#include <algorithm>

namespace MissionPages {
namespace {

std::string Joined(const std::string& key, const std::string& secondKey)
{
    using Utils::Localizations::LocalizeString::GetLocalizeOrReplaceKey;
    const std::string first = GetLocalizeOrReplaceKey(key);
    // An empty second key gives the first text alone, without a trailing space.
    return secondKey.empty() ? first : first + " " + GetLocalizeOrReplaceKey(secondKey);
}

void ShowUnlessZero(Halvern::UI::Label* label, int amount)
{
    if (!label)
        return;
    label->SetContent(amount);
    label->Object().SetActive(amount > 0);
}

} // namespace

const MissionDetails* CurrentDetails()
{
    return MissionController::Ins ? MissionController::Ins->GetCurrentMissionDetails() : nullptr;
}

int CurrentMission()
{
    return MissionController::Ins ? MissionController::Ins->CurrentMission() : 0;
}

std::string Description(const MissionDetails& details)
{
    return Joined(details.descriptionTextKey, details.descriptionTextKey2);
}

std::string SummaryText(bool missionCompleted)
{
    const MissionDetails* details = CurrentDetails();
    // Fixed texts, for there are no keys to look up without details.
    if (!details)
        return missionCompleted ? "Mission Completed!" : "Mission Fail!";
    if (missionCompleted)
        return Joined(details->completedTextKey, {});
    if (!details->failTextKey.empty())
        return Joined(details->failTextKey, details->failTextKey2);
    // A mission without a fail text of its own gets a randomly numbered default one, but its
    // second text is still added.
    return Joined("mission_fail_default_" + std::to_string(Engine::Random::Range(1, 5)), details->failTextKey2);
}

float MoneyReward(float multiplier, float extraMultiplier)
{
    const float reward = UpgradeController::Instance->GetMissionReward();
    // Rounded after all the multipliers, so that none of them can spoil the multiple of 10.
    return Amounts::RoundedTo(10, reward * multiplier * Player::EarningsMultiplier() * extraMultiplier);
}

int DiamondReward()
{
    const int mission = CurrentMission();
    // Mission 4 gives 1, mission 8 gives 5 and mission 12 gives 9. Mission 0 also divides by 4, so
    // it is ruled out by name.
    return mission > 0 && mission % 4 == 0 ? std::max(mission - 3, 1) : 0;
}

bool IsFirstResult()
{
    return CurrentMission() == 0 && MissionController::PlayerMissionsAttempts() <= 1;
}

float CollectButtonDelay()
{
    if (QuixPluginsBinding::IsInReviewMode())
        return 0;
    // A negative remote value counts as no delay.
    return std::max(0.0f, RemoteValue::GetParameter(RemoteKeys::CollectButtonDelay));
}

void CountOutcome()
{
    MissionOutcome& outcome = MissionOutcome::Current();
    outcome.Count();
    if (!outcome.IsWon())
        return;
    PlaySound("mission_completed");
    EventManager::SendEventMissionCompleted(CurrentMission());
}

void Leave(Halvern::UI::IWindow& page)
{
    page.Hide();
    // A loss starts nothing here: MissionSequences has already heard of it through the Counted
    // event.
    if (MissionOutcome::Current().IsWon() && MissionSequences::Ins)
        MissionSequences::Ins->StartNextMission(NextMissionDelay);
}

bool CanShowRateMeWindow()
{
    auto* window = FindWindow<RateMeWindow>();
    return window && window->CanShowRateMeWindow();
}

void ShowAmount(const Labels& labels, float amount)
{
    for (const Ref<Halvern::UI::Label>& label : labels)
        label->SetContent(Amounts::Whole(amount));
}

void ShowDiamonds(Halvern::UI::Label* normal, Halvern::UI::Label* video, int amount)
{
    ShowUnlessZero(normal, amount);
    // An amount of 3 shows as 9 on the video label, while 0 stays 0 and hides both.
    ShowUnlessZero(video, VideoDiamondFactor * amount);
}

} // namespace MissionPages
