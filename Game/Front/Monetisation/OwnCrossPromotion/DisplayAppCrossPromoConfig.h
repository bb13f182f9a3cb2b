#pragma once

#include "Engine/Objects/Resources.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoInfo.h"

#include <string>
#include <vector>

// The catalogue of the publisher's titles, from the asset "DisplayAppCrossPromoConfig": which of them may be promoted,
// and how a link leads from the running one to another's page in the store.
class DisplayAppCrossPromoConfig final : public Engine::Asset {
public:
    using Infos = std::vector<DisplayAppCrossPromoInfo*>; // They stay as long as the world.

    // Adds titles, or replaces what the catalogue has of them, by AdsetName.
    static void AddAdditionalCrossPromoInfos(const std::vector<DisplayAppCrossPromoInfo>& infos);

    // The running title's record; none when the catalogue lacks it, and then nothing is promoted.
    static DisplayAppCrossPromoInfo* CurrentAppSettingsInfo();
    // None for a title that has no icon, or that is switched off from afar.
    static DisplayAppCrossPromoInfo* GetAppSettingsInfo(std::string_view appType);

    // Other titles that may be shown in this way. Found once there is one, and then kept: ask the record whether it may
    // still be shown.
    static const Infos& AllAvailableIconInfos();
    static const Infos& AllAvailableInterstitialInfos();
    static const Infos& AllAvailableRewardVideoInfos();

    // The tracked link to a title's page in the store. Empty when either is missing, and for the running title.
    static std::string GetCrossPromoUrl(const DisplayAppCrossPromoInfo* target, const std::string& campaignName);
    static std::string GetCrossPromoUrl(std::string_view appType, const std::string& campaignName)
    {
        return GetCrossPromoUrl(GetAppSettingsInfo(appType), campaignName);
    }
    // There is a link to it.
    static bool IsUrlIconAvailable(std::string_view appType) { return !GetCrossPromoUrl(appType, "").empty(); }

    std::vector<DisplayAppCrossPromoInfo> crossPromoSettings; // As authored.
};
