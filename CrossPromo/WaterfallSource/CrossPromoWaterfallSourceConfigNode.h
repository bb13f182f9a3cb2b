#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

enum class EmulatedStore : std::int32_t { GooglePlay = 0, AmazonApps = 1, SamsungGalaxy = 2 };

// Which server is asked, and for what.
struct CrossPromoWaterfallSourceConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "CrossPromoWaterfallSourceConfigNode";
    // No server: the small catalogue that comes with the game.
    static constexpr const char* ProductionServerUrl = "packaged:CrossPromo";

    static constexpr const char* QueueApiRoute = "/api/runtime/queue";
    static constexpr const char* MoreGamesApiRoute = "/api/runtime/MoreGamesQueue";
    static constexpr const char* SkAdNSignatureApiRoute = "api/get-skad-signature";
    static constexpr const char* WhitelistsApiRoute = "api/Whitelists/{productId}";

    std::string ServiceUrl() const;
    std::string MoreGamesServiceUrl() const { return ServiceUrl(); }
    // As the server names them.
    std::vector<std::string> GetSupportedAdUnits() const;

    bool useProductionServer = true;
    std::string customServerUrl; // Otherwise.
    bool queryForBanners = true;
    bool queryForEmbeddedSquare = true;
    bool queryForInterstitials = true;
    bool queryForRewarded = true;
    bool queryForMoreGames = false;
    bool queryForInteractiveIcons = true;
    // The page around banners and icons.
    std::string bannerHtmlContainer = "packaged:CrossPromo/templates/banner-container.html";
    // For testers: as if the game had come from that store.
    bool emulateTargetStore = false;
    EmulatedStore emulatedTargetStore = EmulatedStore::GooglePlay;

    // Of the editor's builds; nothing reads them here.
    bool useDifferentAppIdInEditor = false;
    std::string applicationIdentifier;
    std::string editorIdfa = "11122233-0000-0000-0000-000000000000";
};

} // namespace Halvern::CrossPromo
