#pragma once

#include "CrossPromo/Interface/WaterfallEntry.h"
#include "CrossPromo/WaterfallSource/ServerRecords.h"

#include <optional>
#include <string>

namespace Halvern::CrossPromo {

inline constexpr const char* DefaultUtm = "thornlake_crosspromo";

// Picks the files that make up the creative for this ad unit and the way the screen is held, and the store that this
// device buys from. None, after a warning, for an item that cannot be shown.
std::optional<WaterfallEntry> ConvertToWaterfallEntry(
    const std::optional<QueueItem>& item, AdUnit adUnit, const std::string& campaignId, const std::string& queueName);

} // namespace Halvern::CrossPromo
