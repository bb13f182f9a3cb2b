#pragma once

#include "CrossPromo/Targets/ClickTarget.h"

namespace Halvern::CrossPromo {

// Opens the promoted game's web page, where there is one. Works on every platform.
class ClickTargetWeb final : public ClickTarget {
public:
    using ClickTarget::ExecuteClick;

    int Priority() const override { return 99; }
    Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) override;

protected:
    bool MatchStoreUrl(const std::string&) const override { return false; }
};

} // namespace Halvern::CrossPromo
