/*
 * Keeps the ownership of skins in stored flags and changes the skin of all vehicles in the level
 * that share a folder name. Wearers finds these vehicles anew at each call, so no list can go
 * stale. The worn skin itself is stored by SkinsController, and this code reaches it through any
 * one of them.
 */
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"

#include "Engine/Objects/Scene.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Town/Vehicles/Skins/SkinsController.h"

#include <vector>

namespace {

constexpr const char* UsualSkin = "0";

// "Truck" and "2" give the key "Truck_2SkinUnlocked". The number is compared and stored as text,
// so "02" would be another skin.
StoredFlag Unlocked(const std::string& vehicleName, const std::string& skinName)
{
    return {vehicleName + "_" + skinName + "SkinUnlocked", 5};
}

// Job vehicles and the cars of a garage alike.
std::vector<SkinsController*> Wearers(const std::string& vehicleName)
{
    std::vector<SkinsController*> found = Scenes::FindAll<SkinsController>(true);
    std::erase_if(found, [&](const SkinsController* vehicle) { return vehicle->skinFolderName != vehicleName; });
    return found;
}

} // namespace

bool VehicleSkinsManager::IsSkinUnlocked(const std::string& vehicleName, const std::string& skinName)
{
    return skinName == UsualSkin || Unlocked(vehicleName, skinName).Get();
}

void VehicleSkinsManager::UnlockSkin(const std::string& vehicleName, const std::string& skinName)
{
    Unlocked(vehicleName, skinName).Set(true);
}

bool VehicleSkinsManager::TryLoadSkin(const std::string& vehicleName, const std::string& skinName)
{
    if (!IsSkinUnlocked(vehicleName, skinName))
        return false;
    // Settled once, before the loop: the first ChangeSkin already stores the new index, so asking
    // again for the second vehicle would find the skin worn and take it off.
    const std::string next = GetCurrentSkin(vehicleName) == skinName ? UsualSkin : skinName;
    for (SkinsController* vehicle : Wearers(vehicleName))
        vehicle->ChangeSkin(next);
    return true;
}

bool VehicleSkinsManager::IsInLevel(const std::string& vehicleName)
{
    return !Wearers(vehicleName).empty();
}

std::string VehicleSkinsManager::GetCurrentSkin(const std::string& vehicleName)
{
    const std::vector<SkinsController*> vehicles = Wearers(vehicleName);
    // The first speaks for all, since they share the stored index.
    return vehicles.empty() ? UsualSkin : std::to_string(vehicles.front()->CurrentSkinIndex());
}
