#pragma once

#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include <vector>

class UIVehicleItem;
class VehicleParameter;
class Window_Confetti;

// Sells what the VehicleCatalogue lists, one row for each key.
class CarStoreWindow final : public WindowWithWallet {
public:
    Ref<SceneObject> rowTemplate; // With a UIVehicleItem.
    Ref<SceneObject> content;
    std::vector<Ref<SceneObject>> attentionIcons; // Dots on other screens.
    Ref<Window_Confetti> confetti;                // May be none.

    // Buys the row's vehicle, or offers the currency that is lacking.
    void TryBuyWeapon(const UIVehicleItem& item);
    void TryShowAttentionIcons() const;
    void UpdateAttentionIcons() const;
    // Rows follow the records; those of vehicles that this level lacks are hidden.
    void UpdateVehicles();
    void UpdateView() const;

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    void HandleScenneLoaded();
    void Celebrate(const VehicleParameter& vehicle) const;
    UIVehicleItem& RowFor(const VehicleParameter& vehicle);

    std::vector<Ref<UIVehicleItem>> uiItems;
};
