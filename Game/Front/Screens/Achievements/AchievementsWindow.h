#pragma once

#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include <vector>

class UIAchievementEntry;
class Window_Confetti;

// Lists the title's Achievements, and lets the player claim them.
class AchievementsWindow final : public WindowWithWallet {
public:
    Ref<SceneObject> rowTemplate; // With a UIAchievementEntry.
    Ref<SceneObject> content;     // The parent of the rows.
    Ref<Window_Confetti> confetti;

    void UpdateView();
    void Celebrate() const;

    void OnWake() override;
    void OnUpdate() override;

protected:
    void OnWillShow() override;

private:
    void MakeRows();

    std::vector<Ref<UIAchievementEntry>> uiAchievements;
    double refreshedAt = 0; // Real time.
};
