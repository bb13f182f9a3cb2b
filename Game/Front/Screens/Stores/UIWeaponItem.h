/*
 * Declares a weapon row that holds its own copy of the weapon, which SetData must fill before the
 * row shows anything useful.
 */
#pragma once

#include "Game/Base/Economy/WeaponParameters.h"

class PriceTag;
namespace Halvern::UI {
class Label;
}

// One row of the weapon store.
class UIWeaponItem final : public Component {
public:
    // SetData uses this and the next four without a check, so they must be assigned.
    Ref<Picture> icon;
    Ref<Halvern::UI::Label> nameLabel;
    Ref<Picture> accuracyFill;
    Ref<Picture> damageFill;
    Ref<PriceTag> priceContent;
    Ref<SceneObject> buyButton;
    Ref<SceneObject> useButton;
    Ref<SceneObject> ownedLabel;
    Ref<SceneObject> inUseLabel;

    const WeaponParameters& Weapon() const { return weapon; }
    void SetData(const WeaponParameters& record);
    void UpdateView() const;
    void BuyButton();
    void UseButton();

private:
    WeaponParameters weapon;
};
