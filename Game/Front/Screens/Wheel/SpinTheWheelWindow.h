#pragma once

#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include <vector>

namespace Halvern::UI {
class Label;
}
class WheelSpinner;
class Window_Confetti;

// The prize wheel: a spin costs red diamonds. It pays also when the window is closed meanwhile. The wheel passes over
// an upgrade that has all its levels.
class SpinTheWheelWindow final : public WindowWithWallet {
public:
    enum class RewardType { Money1, Money2, Money3, Upgrade1, Upgrade2, Upgrade3, Gems1, Gems2, Tickets1, Tickets2 };

    Ref<WheelSpinner> wheelSpinner;
    Ref<Halvern::UI::Label> money1Label;
    Ref<Halvern::UI::Label> money2Label;
    Ref<Halvern::UI::Label> money3Label;
    Ref<Halvern::UI::Label> spinCostLabel;
    int spinCost = 5;
    Ref<SceneObject> rewardPopup;
    Ref<SceneObject> rewardPopupParent;
    Ref<Window_Confetti> confetti;
    std::vector<RewardType> rewards;           // One for each segment.
    std::vector<Ref<SceneObject>> rewardItems; // For each of them, what the popup shows a copy of.

    // It was opened at some time. Stored.
    static bool IsSpinWheelWindowShowed();
    static void SetIsSpinWheelWindowShowed(bool value);

    // Nothing, and no charge, while the wheel turns.
    void ButtonSpinClicked();
    // The money prizes follow the default reward.
    void UpdateView();
    void ShowRewardPopup(int rewardIndex);
    void CloseRewardPopup();

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    void Win(int segmentIndex);
    void Pay(RewardType reward) const;

    int moneyReward1 = 100;
    int moneyReward2 = 200;
    int moneyReward3 = 500;
    Ref<SceneObject> instantiatedReward;
};
