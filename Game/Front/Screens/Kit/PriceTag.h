#pragma once

#include "Game/Base/Economy/Wallet.h"

namespace Halvern::UI {
class Label;
}

// A price beside the icon of its currency.
class PriceTag final : public Component {
public:
    Ref<Picture> icon;
    Ref<Halvern::UI::Label> label;
    Ref<Texture> moneyIcon;
    Ref<Texture> diamondIcon;

    void Show(const PriceItem& price);
};
