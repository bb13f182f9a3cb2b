/*
 * Handles a click by waiting for the ad's tracking addresses first, then opening its web page, and
 * telling of the click through the base class last.
 */
#include "CrossPromo/Targets/ClickTargetWeb.h"

#include "CrossPromo/Targets/OpenLink.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

Engine::Task<bool> ClickTargetWeb::ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo)
{
    if (!adInfo->AlreadyClicked())
        co_await CallTrackingUrls(adInfo->Clicks());
    // The result is not looked at: the click is announced whether or not a page opened.
    OpenLink(adInfo->WebUrl(), adInfo->VendorBundleId());
    co_return co_await ClickTarget::ExecuteClick(adUnit, adInfo);
}

void DescribeClickTargetWeb(Engine::Types& types)
{
    types.Add<ClickTargetWeb>("Halvern.CrossPromo.ClickTargetWeb").Base<IClickTarget>();
}

} // namespace Halvern::CrossPromo
