#pragma once

#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Whom the server wants told about a creative.
struct CrossPromoAnalytics {
    struct CrossPromoAnalyticsItem {
        std::string uri;
        std::string method;
        bool openInForeground = false; // Opened for the user, in place of a call in the background.
    };
    std::vector<CrossPromoAnalyticsItem> onClick;
    std::vector<CrossPromoAnalyticsItem> onImpression;
};

} // namespace Halvern::CrossPromo
