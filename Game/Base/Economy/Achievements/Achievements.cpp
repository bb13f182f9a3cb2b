/*
 * Counts progress towards achievements and pays for claimed tiers. IncreaseAchievement feeds a
 * counter and marks the tier as waiting once its target is reached; ClaimAchievement pays, clears
 * the mark and restarts the counter for the next tier. Events and the reward multiplier live in
 * the current World, while progress is stored through AchievementParameters.
 */
#include "Game/Base/Economy/Achievements/Achievements.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/AchievementParameters.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"

namespace {

struct Statics {
    Event<const AchievementParameters&> onCompleted;
    Event<> onAttentionSet;
    float rewardMultiplier = 1;
};

StoredFlag Attention()
{
    return {.key = "Achievements_ShowAttentionIcons", .storedForTrue = 5};
}

} // namespace

Event<const AchievementParameters&>& Achievements::OnCompleted()
{
    return World::Current().Room<Statics>().onCompleted;
}

float& Achievements::RewardMultiplier()
{
    return World::Current().Room<Statics>().rewardMultiplier;
}

bool Achievements::ShowAttentionIcons()
{
    return Attention().Get();
}

void Achievements::SetShowAttentionIcons(bool value)
{
    Attention().Set(value);
    OnAttentionSet().Raise();
}

Event<>& Achievements::OnAttentionSet()
{
    return World::Current().Room<Statics>().onAttentionSet;
}

const AchievementParameters* Achievements::Find(std::string_view name)
{
    if (!Instance)
        return nullptr;
    for (const Ref<AchievementParameters>& record : Instance->achievements) {
        if (record && record->nameLocKey == name)
            return record.Get();
    }
    return nullptr;
}

bool Achievements::IncreaseAchievement(std::string_view name, float value)
{
    const AchievementParameters* record = Find(name);
    // Find gives nothing without an Instance, so the record has to be tested before Instance is
    // used.
    if (!record || Instance->blockAchievements)
        return false;
    // The counter goes on growing while a claim waits, but the claim sets it to 0, so any surplus
    // does not carry over. The waiting flag keeps one tier from being announced again.
    record->SetCurrentValue(record->CurrentValue() + value);
    if (!record->IsCompleted() || record->WaitForClaim())
        return false;
    SetShowAttentionIcons(true);
    OnCompleted().Raise(*record);
    PlaySound("achievement");
    record->SetWaitForClaim(true);
    return true;
}

void Achievements::ClaimAchievement(std::string_view name)
{
    const AchievementParameters* record = Find(name);
    if (!record)
        return;
    // The reward depends on the tier, so it is paid before the tier moves up.
    Wallet::AddRedDiamonds(record->GetReward());
    record->SetWaitForClaim(false);
    record->SetTargetIndex(Amounts::Sum(record->TargetIndex(), 1));
    record->SetCurrentValue(0);
}

void DescribeAchievements(Engine::Types& types)
{
    types.Add<Achievements>("Achievements")
        .Base<Component>()
        .Field("achievements", &Achievements::achievements)
        .Field("blockAchievements", &Achievements::blockAchievements);
}
