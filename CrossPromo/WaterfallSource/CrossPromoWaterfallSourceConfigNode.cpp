/*
 * Turns the settings into the two things a query needs, the server's address and the names of the
 * wanted ad units, and registers the settings' fields by name with the engine's type registry.
 */
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceConfigNode.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::CrossPromo {

// The production server wins over a custom address, even if one is set. With the production server
// off and no custom address, it warns and falls back to production, so the result always names a
// server.
std::string CrossPromoWaterfallSourceConfigNode::ServiceUrl() const
{
    if (useProductionServer)
        return ProductionServerUrl;
    if (!customServerUrl.empty())
        return customServerUrl;
    Log::Warning("Custom server url is empty. Will use production server url instead.");
    return ProductionServerUrl;
}

// An empty list makes GetQuery refuse to ask. Banners and rewarded alone give "banner",
// "rewarded".
std::vector<std::string> CrossPromoWaterfallSourceConfigNode::GetSupportedAdUnits() const
{
    std::vector<std::string> names;
    // These names have to equal those of GetAdUnitTypeString, by which the queues in the answer
    // are found. The first entry is written as a pair to fix the element type for the bare braces
    // after it.
    for (const auto& [isWanted, name] :
        {std::pair(queryForBanners, "banner"), {queryForEmbeddedSquare, "embedded"}, {queryForRewarded, "rewarded"},
            {queryForInterstitials, "interstitial"}, {queryForInteractiveIcons, "interactiveIcons"}}) {
        if (isWanted)
            names.emplace_back(name);
    }
    return names;
}

void DescribeCrossPromoWaterfallSourceConfigNode(Engine::Types& types)
{
    types.AddEnumeration<EmulatedStore>("Halvern.CrossPromo.WaterfallSource.EmulatedStore",
        {{"GooglePlay", EmulatedStore::GooglePlay}, {"AmazonApps", EmulatedStore::AmazonApps},
            {"SamsungGalaxy", EmulatedStore::SamsungGalaxy}});

    using Node = CrossPromoWaterfallSourceConfigNode;
    types.Add<Node>("Halvern.CrossPromo.WaterfallSource.CrossPromoWaterfallSourceConfigNode")
        .Base<ConfigNode>()
        .Field("useProductionServer", &Node::useProductionServer)
        .Field("customServerUrl", &Node::customServerUrl)
        .Field("queryForBanners", &Node::queryForBanners)
        .Field("queryForEmbeddedSquare", &Node::queryForEmbeddedSquare)
        .Field("queryForInterstitials", &Node::queryForInterstitials)
        .Field("queryForRewarded", &Node::queryForRewarded)
        .Field("queryForMoreGames", &Node::queryForMoreGames)
        .Field("queryForInteractiveIcons", &Node::queryForInteractiveIcons)
        .Field("useDifferentAppIdInEditor", &Node::useDifferentAppIdInEditor)
        .Field("applicationIdentifier", &Node::applicationIdentifier)
        .Field("editorIdfa", &Node::editorIdfa)
        .Field("bannerHtmlContainer", &Node::bannerHtmlContainer)
        .Field("emulateTargetStore", &Node::emulateTargetStore)
        .Field("emulatedTargetStore", &Node::emulatedTargetStore);
}

} // namespace Halvern::CrossPromo
