#pragma once

#include "Core/Services/Interfaces/EventParameters.h"

#include <cstdint>
#include <string>

namespace Halvern::Advertisements::Selectors {

// Why an impression went to cross-promotion.
enum class SelectionReason : std::int32_t {
    CrossPromoNotSelected,
    PreFill, // Mediation was not ready, and has not been all the time.
    NoFill,  // Mediation was not ready, though it has been before.
    EcpmFill,
    PatternFill,
    PayerPatternFill,
    FallbackFill,
    OfflineFill,
    MisconfigurationFill, // The pattern wants a provider that does not exist.
};

// How the tracking of cross-promotion calls the reason: "pre-fill".
const char* GetTrackingString(SelectionReason reason);
// How analytics calls it: "cp_pre_fill".
const char* GetFirebaseEventName(SelectionReason reason);
// Mediation was meant to serve the impression.
bool IsFallbackFill(SelectionReason reason);

// An impression that mediation missed, and another provider filled.
struct MissedImpressionReport {
    float realtimeSinceStartup = 0; // Seconds.
    std::string placement;
    std::string providerType; // The class that missed it.
    std::string adUnitName;
    SelectionReason crossPromoSelectionReason = SelectionReason::CrossPromoNotSelected;
    bool wasOfflineFillCp = false;

    EventParameters ToDictionary() const;
};

} // namespace Halvern::Advertisements::Selectors
