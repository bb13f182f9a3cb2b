#pragma once

#include "Game/Base/Economy/Wallet.h"

namespace Halvern::UI {
class Label;
}

// An amount beside the icon of its currency: a price or a reward.
class PriceTag final : public Component {
public:
    Ref<Picture> icon;
    Ref<Halvern::UI::Label> label;
    Ref<Texture> moneyIcon;
    Ref<Texture> diamondIcon;
    Ref<Texture> ticketIcon;

    void Show(Currency currency, int amount);
    void Show(const PriceItem& price);
};
