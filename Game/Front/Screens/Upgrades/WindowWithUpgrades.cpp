/*
 * Plays one animation forwards to offer the upgrade buttons and in reverse to take them away, and
 * raises an event for each outcome. A wish to show them counts only once enough missions were
 * attempted.
 */
#include "Game/Front/Screens/Upgrades/WindowWithUpgrades.h"

#include "Game/Base/Windows.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "UI/Effects/Effect.h"

void WindowWithUpgrades::ProcessBackRequest()
{
    PassBackRequestToTopHud();
}

bool WindowWithUpgrades::AreUpgradesDue() const
{
    return GameManager::DisableTutorials()
        || static_cast<float>(MissionController::PlayerMissionsAttempts()) >= showUpgradeButtonsAfterAttempts;
}

void WindowWithUpgrades::UpgradeButtonsState(bool state)
{
    if (state == upgradeButtonState || !upgradeButtonsAnimation)
        return;
    Halvern::Effects::Effect& animation = *upgradeButtonsAnimation;
    if (MissionController::IsBonusMissionActive())
        return animation.Object().SetActive(false);
    // Buttons that are not due yet take the path for hiding, so OnUpgradeButtonHidden may answer a
    // call with true.
    upgradeButtonState = state && AreUpgradesDue();
    if (upgradeButtonState) {
        // A reverse run still under way would otherwise switch off at its end the buttons shown
        // here.
        upgradeButtonsLeaving.End();
        animation.Object().SetActive(true);
        animation.Play();
        return OnUpgradeButtonShowed.Raise();
    }
    if (animation.Object().IsActive()) {
        upgradeButtonsLeaving =
            animation.PlayReverseFinished.Subscribe([&animation] { animation.Object().SetActive(false); });
        animation.PlayReverse();
    }
    OnUpgradeButtonHidden.Raise();
}
