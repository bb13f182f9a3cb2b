#pragma once

#include <string>

// Which skins the player owns, stored at once, and which ones his vehicles wear. A vehicle goes by the name of its skin
// folder, a skin by its number, written out.
namespace VehicleSkinsManager {

bool IsSkinUnlocked(const std::string& vehicleName, const std::string& skinName);
void UnlockSkin(const std::string& vehicleName, const std::string& skinName);
// Puts the skin on, or takes it off when it is worn already. False for one that the player does not own.
bool TryLoadSkin(const std::string& vehicleName, const std::string& skinName);
// Only such a vehicle can change its skin.
bool IsInLevel(const std::string& vehicleName);
// "0" for a vehicle that is not in this level.
std::string GetCurrentSkin(const std::string& vehicleName);

} // namespace VehicleSkinsManager
