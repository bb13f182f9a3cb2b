#pragma once

#include "Core/Logging/Format.h"
#include "Core/Services/ICoreService.h"
#include "Engine/Base/Task.h"

#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::CrossPromo {

class IAd; // CrossPromo/Interface/IAd.h

enum class AdUnit : std::int32_t {
    EmbeddedSquare = 0, // A square video in the game's own screens.
    Banner = 1,
    Interstitial = 2,
    Rewarded = 3,
    MoreGames = 4,       // A page that lists several games.
    InteractiveIcon = 5, // An animated icon in the game's own screens.
};

// How the advertisements service chooses between its providers for one ad unit, as the cross-promotion server wants it.
struct SelectorData {
    static constexpr const char* InitialDefaultPattern = "mmmm";
    static constexpr const char* InitialPayerPattern = "mcm";

    std::string adUnit;
    // One letter for each impression: m mediation, c cross-promotion, b or o real-time bidding. Case does not matter.
    std::string defaultPattern = InitialDefaultPattern;
    bool payerPatternOn = false; // For players who pay.
    std::string payerPattern = InitialPayerPattern;
    bool ecpmOn = false;        // Choose by expected revenue.
    float ecpmThreshold = 0;    // For a thousand impressions.
    std::int32_t timeoutMs = 0; // How long the chosen provider may take.
    bool loopPayerPattern = false;
    bool persistData = true; // The position in the pattern outlives the program.
    bool useOpenRtbInNoFill = true;
    float openRtbBidFloor = 0; // In US dollars.

    // What differs from the defaults, and the time-out.
    std::string ToString() const
    {
        std::string text;
        if (defaultPattern != InitialDefaultPattern)
            text += "D: " + defaultPattern + ", ";
        if (payerPattern != InitialPayerPattern)
            text += "Payer: " + payerPattern + ", ";
        if (ecpmOn)
            text += Format("eCPM: {0}, ", ecpmThreshold);
        return text + Format("Timeout: {0}, ", timeoutMs);
    }
};

// Advertises the publisher's other games. Without a named placement, these use the ad unit's own one. Main thread only.
class ICrossPromoService : public ICoreService {
public:
    // May ask for downloads.
    virtual bool IsAdAvailable(AdUnit adUnit) = 0;
    // The next one; none when none is ready.
    virtual std::shared_ptr<IAd> GetAd(AdUnit adUnit) = 0;
    // Waits for the server's answer, 30 seconds unless told otherwise. None when there is none or the wait was
    // cancelled.
    virtual Engine::Task<std::optional<SelectorData>> GetPatternSelectorDataAsync(AdUnit adUnit,
        Engine::Cancellation cancellation = {}, std::optional<std::chrono::milliseconds> timeout = {}) = 0;
};

} // namespace Halvern::CrossPromo
