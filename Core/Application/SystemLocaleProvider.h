#pragma once

#include <string>

namespace Halvern {

// A language as it is written in one country; both empty for none in particular.
struct CultureInfo {
    std::string TwoLetterISOLanguageName; // "de".
    std::string Country;                  // "AT"; may be empty.

    std::string Name() const // "de-AT".
    {
        return Country.empty() ? TwoLetterISOLanguageName : TwoLetterISOLanguageName + "-" + Country;
    }
};

struct RegionInfo {
    std::string TwoLetterISORegionName; // "AT".
};

// Where and in which language the device is used: as the phone says, otherwise as the system's environment does. Read
// once for a world. Main thread only.
class SystemLocaleProvider {
public:
    static const Halvern::CultureInfo& CultureInfo();
    static const Halvern::RegionInfo& RegionInfo();
};

} // namespace Halvern
