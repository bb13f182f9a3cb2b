/*
 * Keeps a list of vehicle rows in step with the catalogue and handles purchases from them.
 * UpdateVehicles decides which rows exist and are seen, then UpdateView redraws them and the dots;
 * opening the window and loading a scene both run the two in that order. Rows are kept and reused,
 * found by the vehicle's key.
 */
#include "Game/Front/Screens/Stores/CarStoreWindow.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/AttentionDot.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Stores/UIVehicleItem.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"

namespace {

const AttentionDot Attention{"CarStoreWindow_ShowAttentionIcons", "CarStoreWindow_AttentionDotLastTime"};

} // namespace

void CarStoreWindow::Initialize()
{
    Listen(Scenes::Loaded(), [this](Scene&) { HandleScenneLoaded(); });
    Listen(Wallet::OnAmountSet(), [this](Currency currency) {
        // Prices here are in money or red diamonds, so a change of tickets makes nothing
        // affordable.
        if (currency != Currency::Tickets)
            TryShowAttentionIcons();
    });
    HandleScenneLoaded();
    WindowWithWallet::Initialize();
}

void CarStoreWindow::HandleScenneLoaded()
{
    UpdateVehicles();
    UpdateView();
}

void CarStoreWindow::OnWillShow()
{
    // Cleared before UpdateView, which ends by setting the dots from it.
    Attention.Clear();
    UpdateVehicles();
    UpdateView();
    WindowWithWallet::OnWillShow();
}

UIVehicleItem& CarStoreWindow::RowFor(const VehicleParameter& vehicle)
{
    for (const Ref<UIVehicleItem>& row : uiItems) {
        if (row->Object().Name() == vehicle.keyHashName)
            return *row;
    }
    // Cloned inactive, because UpdateVehicles takes an inactive row for one that has no place yet
    // in this pass.
    SceneObject& row = Clone(*rowTemplate, {.parent = content.Get(), .isActive = false});
    row.SetName(vehicle.keyHashName);
    return *uiItems.emplace_back(row.GetComponent<UIVehicleItem>());
}

void CarStoreWindow::UpdateVehicles()
{
    VehicleCatalogue::GrantFreeVehicles();
    for (const Ref<UIVehicleItem>& row : uiItems)
        row->Object().SetActive(false);
    int place = 0;
    for (VehicleParameter* vehicle : VehicleCatalogue::GetAllVehicles()) {
        UIVehicleItem& row = RowFor(*vehicle);
        row.SetData(*vehicle);
        // Records that share a key share a row. For the keys A, B, A the places are 0 for A and 1
        // for B; the second A only replaces the row's data.
        if (!row.Object().IsActive())
            row.Object().SetSiblingIndex(place++);
        row.Object().SetActive(true);
    }
}

void CarStoreWindow::UpdateView() const
{
    for (const Ref<UIVehicleItem>& row : uiItems)
        row->UpdateView();
    UpdateAttentionIcons();
}

void CarStoreWindow::TryBuyWeapon(const UIVehicleItem& item)
{
    const VehicleParameter& vehicle = item.VehicleParameters();
    if (VehicleCatalogue::TryBuy(vehicle)) {
        PlaySound("buy_inapp");
        Celebrate(vehicle);
    } else {
        // Whatever made TryBuy fail, the offer is for the currency of this vehicle's price.
        OfferCurrency(vehicle.useRedDiamonds ? PriceType::RedDiamonds : PriceType::Money);
    }
    UpdateView();
}

void CarStoreWindow::Celebrate(const VehicleParameter& vehicle) const
{
    constexpr float seconds = 1.5f;
    const bool isMachine = !vehicle.additionalIcons.empty(); // A car has its own in the garage.
    if (confetti && isMachine)
        confetti->Show(seconds);
}

void CarStoreWindow::TryShowAttentionIcons() const
{
    Attention.JudgeIfDue(&VehicleCatalogue::CanBuySomething);
    UpdateAttentionIcons();
}

void CarStoreWindow::UpdateAttentionIcons() const
{
    SetAllActive(attentionIcons, Attention.IsShown());
}

void DescribeCarStoreWindow(Engine::Types& types)
{
    // The base named here is StandardWindow, so the inherited showResourcesHUD is listed along
    // with this window's own fields.
    types.Add<CarStoreWindow>("CarStoreWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("showResourcesHUD", &CarStoreWindow::showResourcesHUD)
        .Field("rowTemplate", &CarStoreWindow::rowTemplate)
        .Field("content", &CarStoreWindow::content)
        .Field("attentionIcons", &CarStoreWindow::attentionIcons)
        .Field("confetti", &CarStoreWindow::confetti);
}
