#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

#include <vector>

class UIMission;

// The missions on offer. Only the first can be taken; once it is live, its entry is the briefing.
class MissionsWindow final : public Halvern::UI::StandardWindow {
public:
    // Stored: a mission was taken from this list before.
    static bool ShowedFirstMissionTutorialStep2();

    void UpdateView();
    void RefreshWindow() { UpdateView(); }
    // The game goes on a second later.
    void ActivateMission(int missionID);

    void ShowFirstMissionTutorial() const;
    void HideFirstMissionTutorial() const;
    void ShowStartNextMissionTutorial() const;
    void HideStartNextMissionTutorial() const;

    Ref<SceneObject> firstMissionTemplate;
    Ref<SceneObject> missionTemplate;
    Ref<SceneObject> uIMissionParent;
    Ref<SceneObject> tutorialOpenFirstMission; // Pointers; each may be none.
    Ref<SceneObject> tutorialStartNextMission;

    std::vector<Ref<UIMission>> missions; // The entries that are shown.

protected:
    void OnWillShow() override;
};
