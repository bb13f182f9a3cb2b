/*
 * Fills one row of the weapon store and hands its buy and use taps to GunStoreWindow. SetData
 * copies the record and sets the parts that stay the same; UpdateView sets those that depend on
 * owning and equipping, and can be repeated alone.
 */
#include "Game/Front/Screens/Stores/UIWeaponItem.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/PriceTag.h"
#include "Game/Front/Screens/Stores/GunStoreWindow.h"
#include "UI/Controls/Label.h"

void UIWeaponItem::SetData(const WeaponParameters& record)
{
    // The row keeps its own copy, so the caller's record need not outlive this call.
    weapon = record;
    icon->texture = weapon.icon;
    nameLabel->SetText(weapon.name);
    accuracyFill->fillAmount = weapon.accuracy;
    damageFill->fillAmount = weapon.damage;
    priceContent->Show({weapon.useRedDiamonds ? PriceType::RedDiamonds : PriceType::Money, weapon.GetPrice()});
    UpdateView();
}

void UIWeaponItem::UpdateView() const
{
    const bool isBought = weapon.IsBought();
    // A weapon not yet bought shows the buy button and the price. A bought one shows ownedLabel
    // together with either useButton or inUseLabel.
    SetAllActive({buyButton, priceContent->Object()}, !isBought);
    SetActive(ownedLabel, isBought);
    SetActive(useButton, isBought && !weapon.IsEquipped());
    SetActive(inUseLabel, isBought && weapon.IsEquipped());
}

void UIWeaponItem::BuyButton()
{
    // Answers the tap itself, so it is heard whatever comes of the purchase.
    PlaySound("buy_inapp");
    if (auto* store = FindWindow<GunStoreWindow>())
        store->TryBuyWeapon(*this);
}

void UIWeaponItem::UseButton()
{
    if (auto* store = FindWindow<GunStoreWindow>()) {
        // The window gets the row before it is told to hide, so it handles the equipping while
        // still open.
        store->TryEquipWeapon(*this);
        store->Hide();
    }
}

void DescribeUIWeaponItem(Engine::Types& types)
{
    types.Add<UIWeaponItem>("UIWeaponItem")
        .Base<Component>()
        .Field("icon", &UIWeaponItem::icon)
        .Field("nameLabel", &UIWeaponItem::nameLabel)
        .Field("accuracyFill", &UIWeaponItem::accuracyFill)
        .Field("damageFill", &UIWeaponItem::damageFill)
        .Field("priceContent", &UIWeaponItem::priceContent)
        .Field("buyButton", &UIWeaponItem::buyButton)
        .Field("useButton", &UIWeaponItem::useButton)
        .Field("ownedLabel", &UIWeaponItem::ownedLabel)
        .Field("inUseLabel", &UIWeaponItem::inUseLabel)
        .Operation("BuyButton", &UIWeaponItem::BuyButton)
        .Operation("UseButton", &UIWeaponItem::UseButton);
}
