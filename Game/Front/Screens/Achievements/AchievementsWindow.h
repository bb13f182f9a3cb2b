#pragma once

#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include <vector>

class UIAchievementEntry;

// Lists the title's Achievements, and lets the player claim them.
class AchievementsWindow final : public WindowWithWallet {
public:
    Ref<SceneObject> rowTemplate; // With a UIAchievementEntry.
    Ref<SceneObject> content;     // The parent of the rows.

    void UpdateView();

    void OnWake() override;
    void OnUpdate() override;

protected:
    void OnWillShow() override;

private:
    void MakeRows();

    std::vector<Ref<UIAchievementEntry>> uiAchievements;
    double refreshedAt = 0; // Real time.
};
