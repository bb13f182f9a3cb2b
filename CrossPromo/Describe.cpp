/*
 * Gathers the description functions of the module and runs them on one registry, the providers of
 * the Advertisements namespace last. A type left out here cannot be found by reflection, which the
 * service uses to create its source, filter and targets.
 */
#include "CrossPromo/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace CrossPromo {

static void DescribeAll(Engine::Types& types)
{
    // The order can matter: click and impression targets of equal priority are asked in order of
    // registration.
    DESCRIBE(Interface);
    DESCRIBE(CrossPromoConfigNode);
    DESCRIBE(CrossPromoWaterfallSourceConfigNode);
    DESCRIBE(ServerRecords);
    DESCRIBE(ServiceRecords);
    DESCRIBE(CrossPromoWaterfallSource);
    DESCRIBE(AdFilterAndroid);
    DESCRIBE(TrackingEventsAndroid);
    DESCRIBE(StoreStandIn);
    DESCRIBE(ClickTargetAndroid);
    DESCRIBE(ClickTargetWeb);
    DESCRIBE(VantorWebRequestImpressionTarget);
    DESCRIBE(DefaultImpressionTarget);
    DESCRIBE(WebEvents);
    DESCRIBE(WebViewStandIns);
    DESCRIBE(MoreGamesAdUnit);
    DESCRIBE(VantorNativeAdVideoPlayer);
    DESCRIBE(FullScreenHideMoreGamesMock);
    DESCRIBE(InteractiveIconsUiSingleDisplay);
    DESCRIBE(InteractiveIconsUiOverlay);
    DESCRIBE(IconContainer);
    DESCRIBE(CrossPromoTesterGUIFoldout);
    DESCRIBE(CrossPromoService);
}

} // namespace CrossPromo

namespace Advertisements {
// Declared by hand, so it must match the definition exactly.
void DescribeCrossPromoProviders(Engine::Types& types);
}

void DescribeCrossPromo(Engine::Types& types)
{
    types.SetModule("CrossPromo");
    CrossPromo::DescribeAll(types);
    Advertisements::DescribeCrossPromoProviders(types);
}

} // namespace Halvern
