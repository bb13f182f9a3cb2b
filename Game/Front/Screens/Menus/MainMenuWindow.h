#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Screens/Upgrades/WindowWithUpgrades.h"

#include <vector>

class UIButton;

// The hub between missions, in the titles that have one: upgrades, the way to the stores, and the way back into the
// game.
class MainMenuWindow final : public WindowWithUpgrades {
public:
    // Stored.
    static bool StartFirstMissionTutorialShowed();

    // To the list while the story waits for him, otherwise into the game. Not while the first mission is pointed at.
    void StartGameplayButton();
    void ShowFirstMissionTutorial();
    // For good.
    void HideFirstMissionTutorial();
    void ShowNextMissionTutorial();
    void HideNextMissionTutorial();
    // The next-mission markers here and in the list.
    void PointThroughMissionList();

    void OnUpdate() override;

    Ref<UIButton> startButton; // Looks locked while it does nothing. May be none.
    Ref<SceneObject> missionButtonAttentionIndicator;
    Ref<SceneObject> spinTheWheelButtonAttentionIndicator;
    std::vector<Ref<SceneObject>> startFirstMissionTutorials;
    std::vector<Ref<SceneObject>> startNextMissionTutorials;

    // Running state.
    bool startFirstMissionTutorialShowing = false;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;

private:
    Routine PointAtWhatIsNew();
};
