#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

class AchievementParameters;
class UIAchievementEntry;

// The toast that announces a completed achievement.
class NotificationsWindow final : public Halvern::UI::HudWindow {
public:
    Ref<UIAchievementEntry> achievementNotification; // Its object has an EffectWrapper.

    // Replaces the one that is on the screen.
    void ShowNotification(const AchievementParameters& record);

protected:
    void Initialize() override;
    void OnShown() override;

private:
    void BeginToast();
    Routine Toast();

    Engine::RoutineHandle toast;
    bool hasNews = false;
};
