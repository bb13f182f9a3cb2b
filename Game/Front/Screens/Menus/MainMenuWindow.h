#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

#include <vector>

namespace Halvern::Effects {
class Effect;
}

// The hub between missions, in the titles that have one: upgrades, the way to the stores, and the way back into the
// game.
class MainMenuWindow final : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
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
    void UpgradeButtonsState(bool state);

    // It stays.
    void ProcessBackRequest() override;
    void OnUpdate() override;

    SceneEvent<> OnUpgradeButtonShowed;
    SceneEvent<> OnUpgradeButtonHidden;
    Ref<Halvern::Effects::Effect> upgradeButtonsAnimation; // Forwards, the buttons appear.
    float showUpgradeButtonsAfterAttempts = 1;
    Ref<SceneObject> missionButtonAttentionIndicator;
    Ref<SceneObject> spinTheWheelButtonAttentionIndicator;
    std::vector<Ref<SceneObject>> startFirstMissionTutorials;
    std::vector<Ref<SceneObject>> startNextMissionTutorials;

    // Running state.
    bool upgradeButtonState = false;
    bool startFirstMissionTutorialShowing = false;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;

private:
    bool AreUpgradesDue() const;
    Routine PointAtWhatIsNew();

    Subscription upgradeButtonsLeaving;
};
