#pragma once

#include "CrossPromo/Targets/ClickTarget.h"

namespace Halvern::CrossPromo {

// Opens the promoted game where its ad says: by a link into it, at a store, or itself when it is installed.
class ClickTargetAndroid final : public ClickTarget {
public:
    int Priority() const override { return 100; }
    Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) override;
    Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId,
        std::vector<std::string> trackingEndpoints) override;

protected:
    bool MatchStoreUrl(const std::string& url) const override;
};

} // namespace Halvern::CrossPromo
