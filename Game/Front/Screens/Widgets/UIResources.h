#pragma once

#include "Game/Base/Names.h"

namespace Halvern::UI {
class Label;
}

// The amounts of the Wallet, for any screen.
class UIResources final : public Component {
public:
    Ref<Halvern::UI::Label> moneyAmountLabel;
    Ref<Halvern::UI::Label> redDiamondsAmountLabel;
    Ref<Halvern::UI::Label> ticketsAmountLabel;

    void UpdateView() const;

    void OnWake() override;
    void OnEnabled() override { UpdateView(); }
};
