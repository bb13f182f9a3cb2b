#pragma once

#include "Game/Base/TutorialStep.h"
#include "Game/Front/Tutorials/WindowWatcher.h"

// Brevantor's prompts: from walking on to the first mission, from the first upgrade on to the second, and turbo as a
// gift before the first race.
class TutorialGangster final : public WindowWatcher, public ITutorialStepReceiver {
public:
    // Seconds of game time.
    void ShowTutorialStep(const std::string& stepName, float delay);
    // The same for scenes, whose calls carry one value: "2 Tutorial Take First Mission".
    void ShowTutorialStepByText(const std::string& values);
    void HideTutorialNextMissionButton();
    // For good.
    void HideTutorialUpgradeVehicleButtons();

    void OnTutorialStepStart(const TutorialStep&) override { }
    void OnTutorialStepEnd(const TutorialStep& step) override;
    void OnWake() override;

    std::vector<Ref<SceneObject>> tutorialUpgradeVehicleButtons;
    std::vector<Ref<SceneObject>> tutorialNextMissionButton;

protected:
    void OnWindowWillShow(Halvern::UI::IWindow& window) override;
    void OnWindowWillHide(Halvern::UI::IWindow& window) override;

private:
    static Routine ShowStepAfter(std::string stepName, float delay);
    Routine PointAtNextMission();
    void OfferTurbo(bool playerIN);

    RoutineHandle pointing;
};
