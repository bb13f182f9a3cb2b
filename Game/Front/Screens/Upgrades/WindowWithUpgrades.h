#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

namespace Halvern::Effects {
class Effect;
}

// A screen that the player comes back to after each mission, and where he can buy upgrades.
class WindowWithUpgrades : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
public:
    // Offers the buttons or takes them away. There are none before the first attempts at a mission, nor in a race.
    void UpgradeButtonsState(bool state);

    // It stays.
    void ProcessBackRequest() override;

    Ref<Halvern::Effects::Effect> upgradeButtonsAnimation; // Forwards, the buttons appear.
    SceneEvent<> OnUpgradeButtonShowed;
    SceneEvent<> OnUpgradeButtonHidden;
    float showUpgradeButtonsAfterAttempts = 1;

    bool upgradeButtonState = false; // Running state: the buttons are offered.

private:
    bool AreUpgradesDue() const;

    Subscription upgradeButtonsLeaving;
};
