/*
 * Shows or hides its own object by the attention flag of Achievements, at the start and after each
 * event about it.
 */
#include "Game/Front/Screens/Achievements/AchievementsDot.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"

void AchievementsDot::OnStart()
{
    Listen(Achievements::OnAttentionSet(), [this] { UpdateAttentionIcons(); });
    // The event tells only of later changes, so the present state is read here.
    UpdateAttentionIcons();
}

void AchievementsDot::UpdateAttentionIcons()
{
    Object().SetActive(Achievements::ShowAttentionIcons());
}

void DescribeAchievementsDot(Engine::Types& types)
{
    types.Add<AchievementsDot>("AchievementsDot").Base<Component>();
}
