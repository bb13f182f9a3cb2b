#pragma once

#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Stores/WindowWithWallet.h"

namespace Engine {
class ScrollArea;
}

// Where the player gets more of a currency: money at the top, diamonds in the middle.
class StoreWindow final : public WindowWithWallet {
public:
    bool blockStoreWindow = false; // It never opens.
    Ref<Engine::ScrollArea> scrollRect;

    using StandardWindow::Show;
    void Show(const Halvern::UI::ShowCall& args) override;
    void ShowMoneySection();
    void ShowGemsSection();
};

// For a player who is short of it: opens the store at that section, if there is a store.
void OfferCurrency(PriceType lacking);
