#pragma once

#include "CrossPromo/Android/AndroidPackages.h"
#include "CrossPromo/Interface/IAdFilter.h"

#include <stdexcept>
#include <string>

namespace Halvern::CrossPromo {

// Asks the device alone, without a list of its own. For code that checks a game by itself: the service takes no notice.
class LocalAdFilter {
public:
    void Initialize() { }
    void Deinitialize() { }
    bool CanShowAd(const AdFilterArgs& arguments) const { return IsTargetAppNotInstalled(arguments); }
    // By which the game is opened on that platform.
    std::string GetIosSchema(const AdFilterArgs& arguments) const { return "thornlake" + arguments.numericId; }
    bool IsTargetAppNotInstalled(const AdFilterArgs& arguments) const
    {
        try {
            return !AndroidPackages::IsInstalled(arguments.bundleId);
        } catch (const std::exception&) {
            return true;
        }
    }
    void AddToFilter(const AdFilterArgs&) { throw std::logic_error("not implemented"); }
};

} // namespace Halvern::CrossPromo
