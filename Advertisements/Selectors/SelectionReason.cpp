/*
 * Translates a selection reason into the texts that tracking and analytics use, and turns a missed
 * impression into event parameters. The three lookups share one table, indexed by the number of
 * the reason.
 */
#include "Advertisements/Selectors/SelectionReason.h"

#include "Core/Logging/Format.h"
#include "Engine/Types/Types.h"

#include <array>

namespace Halvern::Advertisements {
namespace Selectors {
namespace {

// One row for each reason.
struct ReasonTexts {
    const char* tracking;
    const char* event;
    bool isFallbackFill;
};

// The rows must stand in the order of SelectionReason, since the value is the index: NoFill is 2
// and finds "no-fill". A new reason needs its row at the same place, and the array's size raised.
constexpr std::array<ReasonTexts, 9> Reasons{{
    {"unknown", "cp_unknown", false},
    {"pre-fill", "cp_pre_fill", true},
    {"no-fill", "cp_no_fill", true},
    {"ecpm-fill", "cp_ecpm_fill", false},
    {"pattern-fill", "cp_pattern_fill", false},
    {"payer-pattern-fill", "cp_payer-pattern_fill", false},
    {"fallback-fill", "cp_fallback_fill", true},
    {"offline-fill", "cp_offline_fill", true},
    {"misconfiguration-fill", "cp_misconfiguration_fill", true},
}};

const ReasonTexts& TextsOf(SelectionReason reason)
{
    // A negative value becomes a huge one in this cast, so it fails the size check like one past
    // the end and gets the "unknown" row.
    const auto place = static_cast<std::size_t>(reason);
    return place < Reasons.size() ? Reasons[place] : Reasons[0];
}

} // namespace

const char* GetTrackingString(SelectionReason reason)
{
    return TextsOf(reason).tracking;
}

const char* GetFirebaseEventName(SelectionReason reason)
{
    return TextsOf(reason).event;
}

bool IsFallbackFill(SelectionReason reason)
{
    return TextsOf(reason).isFallbackFill;
}

// The time, the reason and the offline flag go through Format, so they are passed on as text like
// the names.
EventParameters MissedImpressionReport::ToDictionary() const
{
    return {{"providerType", providerType}, {"adPlacement", placement}, {"adUnitName", adUnitName},
        {"timeSinceStartup", Format("{0}", realtimeSinceStartup)}, {"reason", Format("{0}", crossPromoSelectionReason)},
        {"wasOfflineFillCp", Format("{0}", wasOfflineFillCp)}};
}

} // namespace Selectors

void DescribeSelectionReason(Engine::Types& types)
{
    using Selectors::SelectionReason;
    // Pairs names with values independently of the table above, so a new reason has to be added
    // here too.
    types.AddEnumeration<SelectionReason>("Halvern.Advertisements.Selectors.PatternSelector.SelectionReason",
        {{"CrossPromoNotSelected", SelectionReason::CrossPromoNotSelected}, {"PreFill", SelectionReason::PreFill},
            {"NoFill", SelectionReason::NoFill}, {"EcpmFill", SelectionReason::EcpmFill},
            {"PatternFill", SelectionReason::PatternFill}, {"PayerPatternFill", SelectionReason::PayerPatternFill},
            {"FallbackFill", SelectionReason::FallbackFill}, {"OfflineFill", SelectionReason::OfflineFill},
            {"MisconfigurationFill", SelectionReason::MisconfigurationFill}});
}

} // namespace Halvern::Advertisements
