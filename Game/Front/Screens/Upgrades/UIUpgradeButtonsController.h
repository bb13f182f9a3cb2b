#pragma once

#include "Game/Base/Names.h"

#include <vector>

class UIUpgradeButton;
namespace Halvern::Effects {
class Effect;
}

// A group of upgrade buttons. Offers one for a video when none is affordable, lets those that can be had pulse in turn,
// and shows a new player how to buy.
class UIUpgradeButtonsController final : public Component {
public:
    std::vector<Ref<UIUpgradeButton>> upgradeButtons;
    std::vector<Ref<Halvern::Effects::Effect>> upgradeButtonsEffects; // In the same order.
    std::vector<Ref<SceneObject>> upgradeButtonsTutorial;             // One for each step; a purchase ends a step.

    // A step of the tutorial is on the screen.
    static bool IsShowing();
    // Both stored. With tutorials disabled it counts as completed.
    static int UpgradeButtonTutorialIndex();
    static bool IsTutorialCompleted();

    // For a step, the player gets enough money to try it.
    void ShowTutorial();
    void NextTutorial();
    void HideTutorial();

    void OnWake() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    Routine PulseInTurn();
    Routine ShowTutorialSoon();

    Engine::RoutineHandle tutorialDelay;
};
