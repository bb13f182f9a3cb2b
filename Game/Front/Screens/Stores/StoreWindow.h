#pragma once

#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Stores/WindowWithWallet.h"

namespace Engine {
class CanvasGroup;
class ScrollArea;
} // namespace Engine

// Where the player gets more of a currency: money at the top, diamonds in the middle.
class StoreWindow final : public WindowWithWallet {
public:
    bool blockStoreWindow = false; // It never opens.
    Ref<Engine::ScrollArea> scrollRect;
    Ref<Engine::CanvasGroup> offers; // Hear no tap before that time. May be none.
    double opensAt = 0;              // Real time.

    using StandardWindow::Show;
    void Show(const Halvern::UI::ShowCall& args) override;
    void ShowMoneySection();
    void ShowGemsSection();

    void OnUpdate() override;
};

// For a player who is short of it: opens the store at that section, if there is a store.
void OfferCurrency(PriceType lacking);
