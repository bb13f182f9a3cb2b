/*
 * Lists weapons by tab, sells them and equips one of a kind at a time. ShowTab destroys the rows
 * and clones new ones; a purchase marks the weapon as bought and goes straight on to equipping,
 * which ends in UpdateView. That redraws the rows in place, the melee pictures and the dots. The
 * dots are judged when money or red diamonds change, and cleared on opening.
 */
#include "Game/Front/Screens/Stores/GunStoreWindow.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/AttentionDot.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Stores/UIWeaponItem.h"

#include <algorithm>

namespace {

const AttentionDot Attention{"GunStore_ShowAttentionIcons", "GunStoreWindow_AttentionDotLastTime"};

} // namespace

void GunStoreWindow::Initialize()
{
    // Comes before UpdateView, so that the first drawing already shows the starting weapon. The
    // check for an empty list guards front().
    if (!GetEquipedWeapon() && !items.empty()) {
        items.front().SetIsEquipped(true);
        items.front().SetIsBought(true);
    }
    Listen(Wallet::OnAmountSet(), [this](Currency currency) {
        if (currency != Currency::Tickets)
            TryShowAttentionIcons();
    });
    UpdateView();
    WindowWithWallet::Initialize();
}

void GunStoreWindow::OnWillShow()
{
    // Cleared before ShowTab, whose UpdateView sets the dots.
    Attention.Clear();
    ShowTab(currentTab);
    WindowWithWallet::OnWillShow();
    GameplayInterstitials::ResetInterval();
}

// The pointer leads into items, so it must not be kept across a change to that vector.
const WeaponParameters* GunStoreWindow::GetEquipedWeapon() const
{
    const auto found = std::ranges::find_if(items, &WeaponParameters::IsEquipped);
    return found == items.end() ? nullptr : &*found;
}

const WeaponParameters* GunStoreWindow::EquipedMeleeWeapon() const
{
    const auto found = std::ranges::find_if(
        items, [](const WeaponParameters& weapon) { return weapon.isMelee && weapon.IsEquipped(); });
    return found == items.end() ? nullptr : &*found;
}

bool GunStoreWindow::CanBuySomething() const
{
    return std::ranges::any_of(items, [](const WeaponParameters& weapon) {
        // Each weapon is measured against its own currency. A price of 500 with a balance of 500
        // counts as affordable.
        const int balance = weapon.useRedDiamonds ? Wallet::RedDiamondsAmount() : Wallet::MoneyAmount();
        return !weapon.IsBought() && weapon.GetPrice() <= balance;
    });
}

bool GunStoreWindow::IsListed(const WeaponParameters& weapon) const
{
    // Being inaccessible outweighs allWeapons. Without allWeapons, tab 1 lists guns only, and a
    // number other than 0 or 1 lists nothing.
    return !weapon.inaccessible
        && (allWeapons || (currentTab == GunsTab && weapon.isGun) || (currentTab == MeleeTab && weapon.isMelee));
}

void GunStoreWindow::ShowTab(int tab)
{
    currentTab = tab;
    SetOnlyActive(tabs, tab);
    for (const Ref<UIWeaponItem>& row : uiItems)
        DestroyNow(&row->Object());
    // The destroyed rows must leave the list before UpdateView walks it.
    uiItems.clear();
    for (const WeaponParameters& weapon : items) {
        if (!IsListed(weapon))
            continue;
        SceneObject& row = Clone(*rowTemplate, {.parent = content.Get(), .isActive = true});
        row.SetName(weapon.name);
        uiItems.emplace_back(row.GetComponent<UIWeaponItem>())->SetData(weapon);
    }
    UpdateView();
}

void GunStoreWindow::UpdateView() const
{
    for (const Ref<UIWeaponItem>& row : uiItems)
        row->UpdateView();
    // With no melee weapon equipped, the pictures keep the texture they had.
    if (const WeaponParameters* melee = EquipedMeleeWeapon()) {
        for (const Ref<Picture>& image : currentWeaponImages)
            image->texture = melee->icon;
    }
    UpdateAttentionIcons();
}

void GunStoreWindow::TryBuyWeapon(const UIWeaponItem& item)
{
    const WeaponParameters& weapon = item.Weapon();
    const PriceItem price{weapon.useRedDiamonds ? PriceType::RedDiamonds : PriceType::Money, weapon.GetPrice()};
    // A failed payment ends here, before anything is marked as bought or equipped.
    if (!Wallet::TrySpend(price))
        return OfferCurrency(price.priceType);
    // Marked first, because TryEquipWeapon redraws the rows and does not check ownership itself.
    weapon.SetIsBought(true);
    TryEquipWeapon(item);
}

void GunStoreWindow::TryEquipWeapon(const UIWeaponItem& item)
{
    const WeaponParameters& weapon = item.Weapon();
    // This clears the chosen weapon's own mark too, so the mark is set after the loop. Equipping
    // gun B while gun A and a knife are equipped clears A and leaves the knife.
    for (const WeaponParameters& other : items) {
        if ((other.isGun && weapon.isGun) || (other.isMelee && weapon.isMelee))
            other.SetIsEquipped(false);
    }
    weapon.SetIsEquipped(true);
    if (weapon.isGun)
        EquippedWeapons::SetEquipedGunName(weapon.name);
    else if (weapon.isMelee)
        EquippedWeapons::SetEquipedMeleeWeaponName(weapon.name);
    // Redraws without ShowTab, which would destroy the row that item refers to.
    UpdateView();
    PlaySound("taking_weapon");
}

void GunStoreWindow::TryShowAttentionIcons() const
{
    // Passed as a function, so items are searched only if JudgeIfDue calls it.
    Attention.JudgeIfDue([this] { return CanBuySomething(); });
    UpdateAttentionIcons();
}

void GunStoreWindow::UpdateAttentionIcons() const
{
    SetAllActive(attentionIcons, Attention.IsShown());
}

void DescribeGunStoreWindow(Engine::Types& types)
{
    // ShowTab is registered with its plain number: 0 opens melee, 1 opens guns.
    types.Add<GunStoreWindow>("GunStoreWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("showResourcesHud", &GunStoreWindow::showResourcesHUD)
        .Field("items", &GunStoreWindow::items)
        .Field("tabs", &GunStoreWindow::tabs)
        .Field("currentTab", &GunStoreWindow::currentTab)
        .Field("allWeapons", &GunStoreWindow::allWeapons)
        .Field("rowTemplate", &GunStoreWindow::rowTemplate)
        .Field("content", &GunStoreWindow::content)
        .Field("currentWeaponImages", &GunStoreWindow::currentWeaponImages)
        .Field("attentionIcons", &GunStoreWindow::attentionIcons)
        .Operation("ShowTab", &GunStoreWindow::ShowTab);
}
