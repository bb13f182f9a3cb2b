/*
 * Shows one skin of a vehicle as locked, owned or worn, and buys or switches it on a tap.
 * VehicleSkinsManager knows what is unlocked and worn; the button asks it anew at each UpdateView.
 * vehicleName and skinName must be set before that, since each question and the material's path
 * are built from them.
 */
#include "Game/Front/Screens/Stores/UIVehicleSkins.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Render/Material.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"
#include "UI/Controls/Label.h"

bool UIVehicleSkins::IsUnlocked() const
{
    return VehicleSkinsManager::IsSkinUnlocked(vehicleName, skinName);
}

void UIVehicleSkins::UpdateView() const
{
    SetAllActive({locked, diamondsPriceGroup}, !IsUnlocked());
    SetActive(used, VehicleSkinsManager::GetCurrentSkin(vehicleName) == skinName);
    if (diamondsPriceLabel)
        diamondsPriceLabel->SetTextDirectly(std::to_string(diamondsPrice));
    if (!swatch)
        return;
    // For a vehicle "Jeep" and a skin "Red" this loads "Jeep/Skins/Red/Materials/Paint". If
    // nothing is found, the swatch keeps the colour it has.
    if (const Ref<Material> paint = Resources::Load<Material>(vehicleName + "/Skins/" + skinName + "/Materials/Paint"))
        swatch->color = paint->GetColor("_Color");
}

void UIVehicleSkins::ButtonTryUseSkin()
{
    if (!IsUnlocked()) {
        // Payment comes before unlocking. A player who is short goes to the store, and the skin
        // stays locked and is not put on.
        if (!Wallet::TrySpendRedDiamonds(diamondsPrice))
            return OfferCurrency(PriceType::RedDiamonds);
        VehicleSkinsManager::UnlockSkin(vehicleName, skinName);
    }
    VehicleSkinsManager::TryLoadSkin(vehicleName, skinName);
    // The skin worn until now has a button of its own, whose mark must go out too, so refreshing
    // this one would not be enough.
    for (const UIVehicleSkins* button : Scenes::FindAll<UIVehicleSkins>()) {
        if (button->vehicleName == vehicleName)
            button->UpdateView();
    }
}

void DescribeUIVehicleSkins(Engine::Types& types)
{
    types.Add<UIVehicleSkins>("UIVehicleSkins")
        .Base<Component>()
        .Field("vehicleName", &UIVehicleSkins::vehicleName)
        .Field("skinName", &UIVehicleSkins::skinName)
        .Field("diamondsPrice", &UIVehicleSkins::diamondsPrice)
        .Field("swatch", &UIVehicleSkins::swatch)
        .Field("used", &UIVehicleSkins::used)
        .Field("locked", &UIVehicleSkins::locked)
        .Field("diamondsPriceGroup", &UIVehicleSkins::diamondsPriceGroup)
        .Field("diamondsPriceLabel", &UIVehicleSkins::diamondsPriceLabel)
        .Operation("ButtonTryUseSkin", &UIVehicleSkins::ButtonTryUseSkin);
}
