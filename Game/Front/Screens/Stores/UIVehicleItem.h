#pragma once

#include "Game/Base/Economy/VehicleParameter.h"

#include <vector>

namespace Halvern::UI {
class Label;
}

// One row of the vehicle store. Only the icon, the buy button and the price in money are needed.
class UIVehicleItem final : public Component {
public:
    Ref<Picture> icon;
    std::vector<Ref<Picture>> additionalIcons;
    Ref<Halvern::UI::Label> nameLabel;
    Ref<Halvern::UI::Label> kindLabel;
    Ref<Picture> maxSpeedFill;
    Ref<SceneObject> buyButton;
    Ref<SceneObject> ownedLabel;
    Ref<SceneObject> inUseLabel;
    Ref<SceneObject> moneyPriceContent;
    Ref<Halvern::UI::Label> moneyPriceLabel;
    Ref<SceneObject> redDiamondsPriceContent;
    Ref<Halvern::UI::Label> redDiamondsPriceLabel;
    // Only for an owned vehicle that is in this level.
    Ref<SceneObject> useButton;
    Ref<SceneObject> elsewhereLabel; // In place of the button, for one that is not.
    Ref<SceneObject> skins;          // Holds UIVehicleSkins.

    const VehicleParameter& VehicleParameters() const { return *vehicle; }
    void SetData(VehicleParameter& record);
    void UpdateView() const;
    void BuyButton();
    void UseButton();

private:
    Ref<VehicleParameter> vehicle;
};
