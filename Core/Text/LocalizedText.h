#pragma once

#include <string>

namespace Halvern {

// For the screens of stand-ins; without the localization service the key itself.
std::string LocalizedText(const char* key);

// As people write it in the active language, in Western digits: "12,345.6", "12.345,6" in German. Halves go up. Without
// the localization service as in English.
std::string LocalizedNumber(double number, int mostDecimals = 0);

} // namespace Halvern
