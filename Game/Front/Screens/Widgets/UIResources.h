#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Screens/Widgets/RunningAmount.h"

namespace Halvern::UI {
class Label;
}

// The amounts of the Wallet, for any screen. What comes or goes is counted before the player's eyes, also while the
// game stands still.
class UIResources final : public Component {
public:
    Ref<Halvern::UI::Label> moneyAmountLabel;
    Ref<Halvern::UI::Label> redDiamondsAmountLabel;
    Ref<Halvern::UI::Label> ticketsAmountLabel;

    // At once.
    void UpdateView();

    void OnWake() override;
    void OnEnabled() override { UpdateView(); }
    void OnUpdate() override;

private:
    RunningAmount money;
    RunningAmount redDiamonds;
};
