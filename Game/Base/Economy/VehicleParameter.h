#pragma once

#include "Engine/Objects/Resources.h"
#include "Game/Base/Names.h"

#include <string>
#include <vector>

// What the store says of one vehicle: a file that the catalogue and the vehicle itself both name. Ownership and
// instalments are stored at once.
class VehicleParameter final : public Engine::Asset {
public:
    bool IsBought() const;
    void SetIsBought(bool value) const;
    // Paid in instalments so far.
    int PartialPaymentAmount() const;
    void SetPartialPaymentAmount(int value) const;
    bool IsUsed() const;
    bool IsUseAlternativeMoney() const { return useRedDiamonds; }

    // Rounded to a multiple of 50.
    int GetStartingPrice() const;
    // Less the instalments, where they are allowed; never below 0.
    int RemainingPrice() const;
    int GetPrice() const { return allowPartialPayment ? RemainingPrice() : GetStartingPrice(); }
    // True when this completes the purchase. The caller takes the money from the wallet.
    bool AddMoneyPartially(int amount) const;

    std::string keyHashName;    // Stands inside the name of the vehicle's object.
    std::string displayNameKey; // The name of the model, shown as it is.
    std::string kindKey;        // Of the text that says what it is.
    std::string skinFolderName; // As in its SkinsController.
    bool useRedDiamonds = false;
    bool allowPartialPayment = false;
    int price = 0; // 0 or less: owned from the start.
    Ref<Texture> icon;
    std::vector<Ref<Texture>> additionalIcons; // Of the jobs that it does; cars do none.
    float maxSpeed = 0;                        // 0 to 1: the fill of a bar.
};
