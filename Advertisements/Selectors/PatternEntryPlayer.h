#pragma once

#include "Engine/Base/Event.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern::Advertisements::Selectors {

// Which kind of provider an impression should go to. A pattern is a text with one letter for each: "mmc".
enum class PatternEntry : std::int32_t { Invalid, Mediation, CrossPromotion, Bidding };

char GetChar(PatternEntry entry);
// Either case; "o" is bidding too. Logs an error for another letter.
PatternEntry ToPatternEntry(char letter);

// A pattern and a position in it.
class PatternEntryPlayer {
public:
    static constexpr std::string_view PayerName = "Payer";
    static constexpr std::string_view DefaultName = "Default";

    // An empty pattern counts as "m".
    PatternEntryPlayer(std::string_view name, std::string patternString, bool loop);

    const std::string& Name() const { return name; }
    const std::string& PatternString() const { return patternString; } // In lower case.
    bool Loop() const { return loop; }                                 // Otherwise it stays on its last entry.
    PatternEntry CurrentStep() const { return patternEntries[index]; }

    int Index() const { return static_cast<int>(index); }
    // Brought into the pattern: to its begin, or to its end when it does not loop.
    void SetIndex(int value);
    void Reset() { SetIndex(0); }
    void AdvanceStep() { SetIndex(Index() + 1); }
    Engine::Event<>& OnStepChanged() { return onStepChanged; }

private:
    std::string name;
    std::string patternString;
    bool loop;
    std::vector<PatternEntry> patternEntries;
    std::size_t index = 0;
    Engine::Event<> onStepChanged;
};

} // namespace Halvern::Advertisements::Selectors
