#pragma once

#include "Game/Base/Economy/WeaponParameters.h"
#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include <vector>

class UIWeaponItem;

// Sells weapons, and lets the player choose one for melee and one gun. It alone writes the EquippedWeapons.
class GunStoreWindow final : public WindowWithWallet {
public:
    static constexpr int MeleeTab = 0;
    static constexpr int GunsTab = 1;

    std::vector<WeaponParameters> items; // The player begins with the first.
    std::vector<Ref<SceneObject>> tabs;  // Each is seen while its tab is open.
    int currentTab = MeleeTab;
    bool allWeapons = false;      // Whatever the tab.
    Ref<SceneObject> rowTemplate; // With a UIWeaponItem.
    Ref<SceneObject> content;
    // On other screens: pictures of the melee weapon, and dots.
    std::vector<Ref<Picture>> currentWeaponImages;
    std::vector<Ref<SceneObject>> attentionIcons;

    // The first that is equipped, of either kind; none when there is none.
    const WeaponParameters* GetEquipedWeapon() const;
    const WeaponParameters* EquipedMeleeWeapon() const;
    bool CanBuySomething() const;

    void ShowTab(int tab);
    // Buys and equips the row's weapon, or offers the currency that is lacking.
    void TryBuyWeapon(const UIWeaponItem& item);
    // In place of the one of its kind. Does not ask whether it is owned.
    void TryEquipWeapon(const UIWeaponItem& item);
    void TryShowAttentionIcons() const;
    void UpdateAttentionIcons() const;
    void UpdateView() const;

protected:
    void Initialize() override;
    void OnWillShow() override;

private:
    bool IsListed(const WeaponParameters& weapon) const;

    std::vector<Ref<UIWeaponItem>> uiItems;
};
