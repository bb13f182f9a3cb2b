/*
 * Registers the public types of cross promotion with the engine's type registry: the ad units by
 * name, the analytics data field by field, and the service and its extension points as interfaces.
 */
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/CrossPromoAnalytics.h"
#include "CrossPromo/Interface/IAdFilter.h"
#include "CrossPromo/Interface/IClickTarget.h"
#include "CrossPromo/Interface/IImpressionTarget.h"
#include "CrossPromo/Interface/IWaterfallsSource.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

void DescribeInterface(Engine::Types& types)
{
    types.AddEnumeration<AdUnit>("Halvern.CrossPromo.AdUnit",
        {{"EmbeddedSquare", AdUnit::EmbeddedSquare}, {"Banner", AdUnit::Banner}, {"Interstitial", AdUnit::Interstitial},
            {"Rewarded", AdUnit::Rewarded}, {"MoreGames", AdUnit::MoreGames},
            {"InteractiveIcon", AdUnit::InteractiveIcon}});
    types.Add<ICrossPromoService>("Halvern.CrossPromo.ICrossPromoService").Base<ICoreService>().Interface();

    using Item = CrossPromoAnalytics::CrossPromoAnalyticsItem;
    // The nested item is registered ahead of the type whose two lists hold it.
    types.Add<Item>("Halvern.CrossPromo.CrossPromoAnalytics.CrossPromoAnalyticsItem")
        .Field("uri", &Item::uri)
        .Field("method", &Item::method)
        .Field("openInForeground", &Item::openInForeground);
    // An earlier name stays registered beside the current one.
    types.Add<CrossPromoAnalytics>("Halvern.CrossPromo.CrossPromoAnalytics")
        .FormerlyKnownAs("Halvern.CrossPromo.CrossPromotionAnalytics CrossPromo")
        .Field("onClick", &CrossPromoAnalytics::onClick)
        .Field("onImpression", &CrossPromoAnalytics::onImpression);

    // These have no fields to describe. They are registered as kinds, and the service picks the
    // classes that it makes from the described types of such a kind.
    types.Add<IAdFilter>("Halvern.CrossPromo.IAdFilter").Interface();
    types.Add<IClickTarget>("Halvern.CrossPromo.IClickTarget").Interface();
    types.Add<IImpressionTarget>("Halvern.CrossPromo.IImpressionTarget").Interface();
    types.Add<IWaterfallsSource>("Halvern.CrossPromo.IWaterfallsSource").Interface();
}

} // namespace Halvern::CrossPromo
