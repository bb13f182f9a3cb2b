/*
 * Supplies the built-in selector settings and repairs the two patterns set by hand, so that after
 * Validate each holds at least one letter and nothing but lower-case b, c, m and o.
 * DescribePatternSelectorConfig registers the node's fields under their names.
 */
#include "Advertisements/Selectors/PatternSelectorConfigNode.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace Selectors {
namespace {

// Cleans the pattern in place and tells whether it differs from before, be it only in case: "M-C"
// becomes "mc", and "xyz", of which nothing is left, becomes "m".
bool Sanitize(std::string& pattern)
{
    const std::string original = pattern;
    std::ranges::transform(pattern, pattern.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const std::string lowerCase = pattern;
    if (std::erase_if(
            pattern, [](char letter) { return std::string_view("bcmo").find(letter) == std::string::npos; })) {
        Log::WarningFormat("[PatternSelectorConfigNode]: {0} contained invalid characters. Only 'm' 'c' 'b' and 'o' "
                           "are allowed. Defaulting to 'm'.",
            lowerCase);
    }
    if (pattern.empty())
        pattern = "m";
    return pattern != original;
}

} // namespace

CrossPromo::SelectorData CreateDefaultSelector()
{
    CrossPromo::SelectorData data;
    data.defaultPattern = "m";
    data.payerPattern = "cmm";
    data.ecpmThreshold = 0.01f;
    data.timeoutMs = DefaultTimeout;
    return data;
}

bool PatternSelectorConfigNode::Validate()
{
    // Kept in a variable because || stops at the first true: the payer pattern must be cleaned
    // even when the default one has changed.
    const bool hasChanged = Sanitize(selectorConfigManual.defaultPattern);
    return Sanitize(selectorConfigManual.payerPattern) || hasChanged;
}

} // namespace Selectors

void DescribePatternSelectorConfig(Engine::Types& types)
{
    using Selectors::PatternSelectorConfigNode;
    types.Add<PatternSelectorConfigNode>("Halvern.Advertisements.Selectors.PatternSelectorConfigNode")
        .Base<ConfigNode>()
        .Field("selectorConfigManual", &PatternSelectorConfigNode::selectorConfigManual)
        .Field("loadRemoteSelectorConfiguration", &PatternSelectorConfigNode::loadRemoteSelectorConfiguration)
        .Field("loadTimeoutFromFirebase", &PatternSelectorConfigNode::loadTimeoutFromFirebase);
}

} // namespace Halvern::Advertisements
