/*
 * Fills a window with one row for each achievement and keeps the rows current. They are made at
 * the first show that finds Achievements, and used again after that. UpdateView refreshes them at
 * each show, after a change of language, and from OnUpdate at an interval.
 */
#include "Game/Front/Screens/Achievements/AchievementsWindow.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/AchievementParameters.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Front/Screens/Achievements/UIAchievementEntry.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"

namespace {

// Some counters grow in every frame.
constexpr double RefreshInterval = 0.25;

} // namespace

void AchievementsWindow::OnWake()
{
    if (Core::Localization())
        Listen(Core::Localization()->LanguageChanged(), [this](const auto&) { UpdateView(); });
}

void AchievementsWindow::OnWillShow()
{
    WindowWithWallet::OnWillShow();
    // Opening the list counts as having looked at it.
    Achievements::SetShowAttentionIcons(false);
    // Without Achievements the list stays empty, and the next show tries again.
    if (uiAchievements.empty() && Achievements::Instance)
        MakeRows();
    UpdateView();
}

void AchievementsWindow::MakeRows()
{
    for (const Ref<AchievementParameters>& record : Achievements::Instance->achievements) {
        if (!record)
            continue;
        SceneObject& row = Clone(*rowTemplate, {.parent = content.Get()});
        row.SetName(record->nameLocKey);
        // A row needs its record before the first UpdateView, which reads it unchecked.
        uiAchievements.emplace_back(row.GetComponent<UIAchievementEntry>())->SetData(*record);
    }
}

void AchievementsWindow::OnUpdate()
{
    if (Clock::RealTime() - refreshedAt >= RefreshInterval)
        UpdateView();
}

void AchievementsWindow::Celebrate() const
{
    constexpr float seconds = 1.5f;
    if (confetti)
        confetti->Show(seconds);
}

void AchievementsWindow::UpdateView()
{
    // Any refresh restarts the interval: after one at 10.0 seconds, OnUpdate makes the next at
    // 10.25 or later.
    refreshedAt = Clock::RealTime();
    for (const Ref<UIAchievementEntry>& row : uiAchievements)
        row->UpdateView();
}

void DescribeAchievementsWindow(Engine::Types& types)
{
    types.Add<AchievementsWindow>("AchievementsWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("rowTemplate", &AchievementsWindow::rowTemplate)
        .Field("content", &AchievementsWindow::content)
        .Field("confetti", &AchievementsWindow::confetti)
        .Field("showResourcesHud", &AchievementsWindow::showResourcesHUD);
}
