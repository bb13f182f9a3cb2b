#pragma once

#include "CrossPromo/Ads/AdBase.h"

#include <string>

namespace Halvern::CrossPromo {

struct AdData;

// A strip beside the game. The plug-in shows one at a time; it refuses to appear over a full-screen ad. A hidden one
// may be shown again.
class Banner final : public AdBase {
public:
    static constexpr AdUnit Unit = AdUnit::Banner;

    Banner(const std::shared_ptr<AdData>& adData, const std::string& placement);

    void Show() override;
    void Click() override;
    void Hide() override;
    void Destroy() override;

private:
    friend class BannerController;
    void OnBannerExecuted(bool success);

    std::string localHostAssetUrl;
    std::string localContentAssetUrl;
};

} // namespace Halvern::CrossPromo
