/*
 * Fills one row of the vehicle store from a catalogue record and passes on the taps of its two
 * buttons. SetData keeps a reference to the record and sets the texts and pictures that stay the
 * same. UpdateView then reads ownership, use and level afresh, so it can be repeated alone when
 * one of them changes. SetData has to come first, since UpdateView and UseButton go through that
 * reference.
 */
#include "Game/Front/Screens/Stores/UIVehicleItem.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Stores/CarStoreWindow.h"
#include "Game/Front/Screens/Stores/UIVehicleSkins.h"
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"
#include "UI/Controls/Label.h"

void UIVehicleItem::SetData(VehicleParameter& record)
{
    vehicle = &record;
    icon->texture = record.icon;
    // The row has a fixed set of icon places. With 3 places and 2 pictures the third is switched
    // off; with 4 pictures the fourth is not shown.
    for (std::size_t i = 0; i < additionalIcons.size(); i++) {
        const bool isGiven = i < record.additionalIcons.size();
        additionalIcons[i]->Object().SetActive(isGiven);
        if (isGiven)
            additionalIcons[i]->texture = record.additionalIcons[i];
    }
    if (nameLabel)
        nameLabel->SetTextDirectly(record.displayNameKey);
    if (kindLabel)
        kindLabel->SetText(record.kindKey);
    if (maxSpeedFill)
        maxSpeedFill->fillAmount = record.maxSpeed;
    if (skins) {
        // Done before UpdateView, which may switch the skins on: a skin button reads vehicleName
        // as soon as it is enabled.
        for (UIVehicleSkins* button : skins->GetComponentsInChildren<UIVehicleSkins>(true))
            button->vehicleName = record.skinFolderName;
    }
    UpdateView();
}

void UIVehicleItem::UpdateView() const
{
    const bool isBought = vehicle->IsBought();
    SetActive(buyButton, !isBought);
    SetActive(ownedLabel, isBought);
    SetActive(inUseLabel, isBought && vehicle->IsUsed());
    const bool isHere = VehicleSkinsManager::IsInLevel(vehicle->skinFolderName);
    // An owned vehicle shows either its use button and skins or elsewhereLabel, and one not yet
    // bought shows none of them.
    SetAllActive({useButton, skins}, isBought && isHere);
    SetActive(elsewhereLabel, isBought && !isHere);
    SetActive(moneyPriceContent, !isBought && !vehicle->useRedDiamonds);
    SetActive(redDiamondsPriceContent, !isBought && vehicle->useRedDiamonds);
    // Both labels get the same number whatever the currency, since at most one of the two price
    // groups is switched on.
    moneyPriceLabel->SetContent(vehicle->GetPrice());
    if (redDiamondsPriceLabel)
        redDiamondsPriceLabel->SetContent(vehicle->GetPrice());
}

void UIVehicleItem::BuyButton()
{
    // The window does the buying and gets the whole row, from which it can read the record.
    // Without a window the tap does nothing.
    if (auto* store = FindWindow<CarStoreWindow>())
        store->TryBuyWeapon(*this);
}

void UIVehicleItem::UseButton()
{
    // The store is told to hide before the listeners hear which vehicle was chosen.
    HideWindow<CarStoreWindow>();
    VehicleCatalogue::OnUseVehicleEvent().Raise(*vehicle);
}

void DescribeUIVehicleItem(Engine::Types& types)
{
    types.Add<UIVehicleItem>("UIVehicleItem")
        .Base<Component>()
        .Field("icon", &UIVehicleItem::icon)
        .Field("additionalIcons", &UIVehicleItem::additionalIcons)
        .Field("nameLabel", &UIVehicleItem::nameLabel)
        .Field("kindLabel", &UIVehicleItem::kindLabel)
        .Field("maxSpeedFill", &UIVehicleItem::maxSpeedFill)
        .Field("buyButton", &UIVehicleItem::buyButton)
        .Field("useButton", &UIVehicleItem::useButton)
        .Field("elsewhereLabel", &UIVehicleItem::elsewhereLabel)
        .Field("ownedLabel", &UIVehicleItem::ownedLabel)
        .Field("inUseLabel", &UIVehicleItem::inUseLabel)
        .Field("moneyPriceContent", &UIVehicleItem::moneyPriceContent)
        .Field("moneyPriceLabel", &UIVehicleItem::moneyPriceLabel)
        .Field("redDiamondsPriceContent", &UIVehicleItem::redDiamondsPriceContent)
        .Field("redDiamondsPriceLabel", &UIVehicleItem::redDiamondsPriceLabel)
        .Field("skins", &UIVehicleItem::skins)
        .Operation("BuyButton", &UIVehicleItem::BuyButton)
        .Operation("UseButton", &UIVehicleItem::UseButton);
}
