#pragma once

#include "CrossPromo/Queues/AdUnitControllerBase.h"
#include "CrossPromo/WebViews/Banner.h"
#include "CrossPromo/WebViews/WebView.h"
#include "Engine/Base/Vectors.h"

#include <map>

namespace Halvern::CrossPromo {

class BannerController final : public AdUnitControllerBase, public IWebViewController {
public:
    static Engine::Vector2 GetSupportedBannerSize() { return {320, 50}; }

    explicit BannerController(CrossPromoService& service)
        : AdUnitControllerBase(service, AdUnit::Banner, {.page = true, .video = true})
    {
    }

    std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) override;
    // Leaves out films, which no banner plays.
    void SetWaterfallsData(const std::vector<WaterfallEntry>& entries) override;
    void HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data) override;

private:
    std::map<std::string, std::shared_ptr<Banner>> banners; // By id, until the plug-in has let go of them.
};

} // namespace Halvern::CrossPromo
