#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Type;
}

namespace Halvern::Advertisements {

// The settings of one ad unit.
struct AdvertisementsAdUnitConfiguration {
    std::string adUnitName;       // For people.
    std::string adUnitResultType; // The plain name of its result interface: "IRewardedAdResult".
    std::string selectorType = "Halvern.Advertisements.Selectors.PatternSelector`1";
    bool autoPrepare = true; // At the start of the game, and in the two cases below.
    bool autoPrepareOnFinished = true;
    bool autoRetryOnPrepareFailed = true;

    bool AutoPrepareOnFinished() const { return autoPrepare || autoPrepareOnFinished; }
    bool AutoPrepareOnPrepareFailed() const { return autoPrepare || autoRetryOnPrepareFailed; }
};

// The settings of the advertisements service. Units without an entry get one when it is loaded.
struct AdvertisementsConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "AdvertisementsConfigNode";

    static constexpr const char* PatternSelectorTypeName = "Halvern.Advertisements.Selectors.PatternSelector`1";
    static constexpr const char* AppOpenSelectorTypeName = "Halvern.Advertisements.Selectors.FirstReadySelector`1";
    static constexpr const char* MoreGamesSelectorTypeName =
        "Halvern.Advertisements.Selectors.CrossPromoFirstSelector`1";

    std::vector<AdvertisementsAdUnitConfiguration> adUnitConfigs;
    int bannerRefreshTimeMs = 25000;   // 0 keeps the first one.
    int timeoutPrepareAfterMs = 10000; // For one provider.
    bool useDummyProvidersOnDevice = false;
    bool enableSelectorLocking = true; // Interstitial, rewarded and banner units always use the pattern selector.
    bool destroyBannersOnFocusLost = false;
    bool debugProviderStateChanges = false; // Logs each of them.

    static AdvertisementsConfigNode& Current();

    // The defaults for a unit without an entry.
    AdvertisementsAdUnitConfiguration GetConfigForAdUnit(const Engine::Type& resultType) const;
    // A name that is no selector's is reported, and the unit's default takes its place. None when that is missing too.
    const Engine::Type* GetSelectorTypeForAdUnit(const Engine::Type& resultType) const;
    bool IsSelectorLocked(std::string_view adUnitResultType) const;

    bool Validate() override;

private:
    void ForcePatternSelectorWhenLocked(AdvertisementsAdUnitConfiguration& config) const;
};

} // namespace Halvern::Advertisements
