/*
 * Turns a pattern text into entries and moves a position through them. The constructor translates
 * each letter once, and all later moves go through SetIndex, which keeps the position inside the
 * pattern and tells the listeners.
 */
#include "Advertisements/Selectors/PatternEntryPlayer.h"

#include "Core/Logging/Log.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace Selectors {

char GetChar(PatternEntry entry)
{
    // The letters stand in the order of the enumeration: CrossPromotion is 2 and gives "c". A
    // value outside it makes at() throw.
    return std::string_view("imcb").at(static_cast<std::size_t>(entry));
}

PatternEntry ToPatternEntry(char letter)
{
    switch (letter) {
    case 'm':
    case 'M':
        return PatternEntry::Mediation;
    case 'c':
    case 'C':
        return PatternEntry::CrossPromotion;
    case 'b':
    case 'B':
    case 'o':
    case 'O':
        return PatternEntry::Bidding;
    default:
        Log::ErrorFormat("Invalid pattern entry character \"{0}\".", letter);
        return PatternEntry::Invalid;
    }
}

PatternEntryPlayer::PatternEntryPlayer(std::string_view name, std::string patternString, bool loop)
    : name(name)
    , patternString(std::move(patternString))
    , loop(loop)
{
    // The parameter of the same name has been moved from, so the member needs "this". Without an
    // entry CurrentStep would have nothing to read.
    if (this->patternString.empty()) {
        Log::Warning("[PatternSelector] null pattern string provided, using \"m\" as a fallback.");
        this->patternString = "m";
    }
    for (char& letter : this->patternString) {
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
        patternEntries.push_back(ToPatternEntry(letter));
    }
}

void PatternEntryPlayer::SetIndex(int value)
{
    const int last = static_cast<int>(patternEntries.size()) - 1;
    // In "mmc" a step from 2 to 3 leads to 0 with loop and stays at 2 without; -1 becomes 0.
    index = static_cast<std::size_t>(value > last && loop ? 0 : std::clamp(value, 0, last));
    // Raised even if the index stays the same.
    onStepChanged.Raise();
}

} // namespace Selectors

void DescribePatterns(Engine::Types& types)
{
    using Selectors::PatternEntry;
    types.AddEnumeration<PatternEntry>("Halvern.Advertisements.Selectors.PatternEntry",
        {{"Invalid", PatternEntry::Invalid}, {"Mediation", PatternEntry::Mediation},
            {"CrossPromotion", PatternEntry::CrossPromotion}, {"Bidding", PatternEntry::Bidding}});
}

} // namespace Halvern::Advertisements
