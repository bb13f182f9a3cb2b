#pragma once

#include "CrossPromo/Tracking/TrackingEvents.h"

#include <string>

namespace Halvern::CrossPromo {

// Knows the advertising identifier and the system's version too.
class TrackingEventsAndroid final : public TrackingEvents {
public:
    // "AndroidOS 13/API-33" as " 13".
    static std::string SanitizeOS(std::string osName);

protected:
    Parameters BuildReplaceMap() const override;
};

} // namespace Halvern::CrossPromo
