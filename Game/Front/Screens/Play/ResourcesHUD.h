#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

namespace Halvern::UI {
class Label;
}

// Shows the amounts of the Wallet over the stores.
class ResourcesHUD final : public Halvern::UI::HudWindow {
public:
    Ref<Halvern::UI::Label> redDiamondsLabel;
    Ref<Halvern::UI::Label> moneysLabel;
    Ref<Halvern::UI::Label> ticketsLabel;

    void UpdateView();

protected:
    void Initialize() override;
    void OnWillShow() override;
};
