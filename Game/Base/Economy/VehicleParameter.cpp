/*
 * Keeps a vehicle's ownership and instalments in the preferences under keys made from keyHashName,
 * and works out what is left to pay. AddMoneyPartially adds to the stored amount until nothing
 * remains, then marks the vehicle as bought and raises the catalogue's event. The record itself
 * holds only settings read from JSON, so even the setters are const.
 */
#include "Game/Base/Economy/VehicleParameter.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/VehicleCatalogue.h"

#include <algorithm>
#include <memory>

namespace {

constexpr int StoredTrue = 5;
constexpr float PriceStep = 50;

StoredFlag Bought(const std::string& key)
{
    // Records with the same keyHashName share one entry, and changing a key loses the stored
    // ownership.
    return {"CarStoreWindow_Is_Bought" + key, StoredTrue};
}

StoredValue<int> Paid(const std::string& key)
{
    return {"CarStoreWindow_PartialPaymentAmount" + key};
}

} // namespace

bool VehicleParameter::IsBought() const
{
    return Bought(keyHashName).Get();
}

void VehicleParameter::SetIsBought(bool value) const
{
    Bought(keyHashName).Set(value);
}

int VehicleParameter::PartialPaymentAmount() const
{
    return Paid(keyHashName).Get();
}

void VehicleParameter::SetPartialPaymentAmount(int value) const
{
    Paid(keyHashName).Set(value);
}

bool VehicleParameter::IsUsed() const
{
    return StoredFlag{"CarStoreWindow_Is_Used" + keyHashName, StoredTrue}.Get();
}

int VehicleParameter::GetStartingPrice() const
{
    // Halves go to the even multiple of 50: a price of 125 becomes 100 and 175 becomes 200.
    return Amounts::Whole(Amounts::RoundedTo(PriceStep, VehicleCatalogue::PriceMultiplier * static_cast<float>(price)));
}

int VehicleParameter::RemainingPrice() const
{
    // Held at 0 or above because clamp needs its upper limit not to lie below the lower one. Of
    // 500 with 200 paid, 300 remain; with 700 paid, 0.
    const int start = std::max(GetStartingPrice(), 0);
    return allowPartialPayment ? start - std::clamp(PartialPaymentAmount(), 0, start) : start;
}

bool VehicleParameter::AddMoneyPartially(int amount) const
{
    if (!allowPartialPayment)
        return false;
    // Only the instalments are recorded here; the Wallet is not touched. With 450 of 500 paid,
    // another 100 completes the purchase, and the stored amount goes back to 0.
    SetPartialPaymentAmount(Amounts::Sum(PartialPaymentAmount(), amount));
    if (RemainingPrice() > 0)
        return false;
    // Both entries are settled before the event, so listeners find the vehicle owned and no
    // instalment left.
    SetIsBought(true);
    SetPartialPaymentAmount(0);
    VehicleCatalogue::OnVehicleBoughtEvent().Raise(keyHashName);
    return true;
}

void DescribeVehicleParameter(Engine::Types& types)
{
    types.Add<VehicleParameter>("VehicleParameter")
        .Field("keyHashName", &VehicleParameter::keyHashName)
        .Field("displayNameKey", &VehicleParameter::displayNameKey)
        .Field("kindKey", &VehicleParameter::kindKey)
        .Field("skinFolderName", &VehicleParameter::skinFolderName)
        .Field("useRedDiamonds", &VehicleParameter::useRedDiamonds)
        .Field("allowPartialPayment", &VehicleParameter::allowPartialPayment)
        .Field("price", &VehicleParameter::price)
        .Field("icon", &VehicleParameter::icon)
        .Field("additionalIcons", &VehicleParameter::additionalIcons)
        .Field("maxSpeed", &VehicleParameter::maxSpeed);
    Resources::SetLoader<VehicleParameter>({".json"}, Engine::SceneReader::ReadNewAsset<VehicleParameter>);
}
