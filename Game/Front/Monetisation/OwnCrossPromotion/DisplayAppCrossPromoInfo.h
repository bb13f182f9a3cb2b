#pragma once

#include "Engine/Render/Texture.h"
#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppEnumType.h"

#include <string>
#include <vector>

// The pictures or the films of a title.
template<class Creative>
struct DisplayAppCreatives {
    std::vector<Creative> resources;
    int lastIndex = -1; // Of the one that was chosen last.

    bool IsAvailable() const { return !resources.empty(); }
    // Any, but not the same twice in a row. None when there is none.
    const Creative* GetRandom()
    {
        const int count = static_cast<int>(resources.size());
        if (count < 2)
            return count == 0 ? nullptr : &resources.front();
        const int others = Random::Range(0, lastIndex < 0 ? count : count - 1);
        lastIndex = lastIndex >= 0 && others >= lastIndex ? others + 1 : others;
        return &resources[static_cast<std::size_t>(lastIndex)];
    }
};

using DisplayAppInterstitialInfo = DisplayAppCreatives<Ref<Texture>>;
using DisplayAppRewardVideoInfo = DisplayAppCreatives<std::string>; // Films, named like assets.

// What the game knows of one of the publisher's titles.
struct DisplayAppCrossPromoInfo {
    std::string AdsetName; // Names the record, and the title in links that leave it.
    std::string AppTypeID; // See DisplayAppEnumType; a title may also be known here alone.
    std::string AppID_GP;  // In the Android store; that of the running program tells the running title.
    std::string AppName;   // For players.
    Ref<Texture> AppIcon;  // A title without one is never offered.
    std::string endCard;   // A film that loops at the end of a display, or instead of a picture. May be empty.
    DisplayAppInterstitialInfo interstitialInfos;
    DisplayAppRewardVideoInfo rewardVideoInfos;

    DisplayAppEnumType AppEnumType() const { return DisplayAppNamed(AppTypeID); }
    // Never for "NONE", which is no title.
    bool IsEqualsAppID(std::string_view appID) const;

    bool IsAvailableInRemoteConfig() const;
    bool IsIconAvailable() const;
    bool IsInterstitialAvailable() const;
    bool IsRewardVideoAvailable() const;

    // Takes over all that the other record of this title has.
    void UpdateInfos(const DisplayAppCrossPromoInfo& newInfo);
    // Forgets the creatives that are not installed.
    void CheckResources();
    // Where a film lies; empty when it is not installed.
    static std::string FileOf(const std::string& film);
};
