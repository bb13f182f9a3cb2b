#pragma once

#include "Game/Base/TutorialStep.h"

// Shows the named steps of a tutorial, each until it is hidden and then never again. It stands in the game scene,
// beside the windows that its steps switch; worlds call its static operations, which do nothing without one.
class TutorialManager final : public Component {
public:
    static inline Ref<TutorialManager> Instance;

    // A step is on the screen; the phone waits meanwhile.
    static bool IsTutorialActive() { return Instance && Instance->isStepShown; }
    // Stored; "None" when there is none.
    static std::string CurrentStep();
    // While none is shown, a completed step becomes the current one unseen: hiding it tells its receivers again.
    static void ShowStep(const std::string& stepName);
    // Completes it, if it is the current one.
    static void HideStep(const std::string& stepName);

    void OnWake() override;

    std::vector<TutorialStep> tutorialSteps;

private:
    static const TutorialStep* Find(const std::string& stepName);

    bool isStepShown = false;
};
