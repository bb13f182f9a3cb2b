#pragma once

#include <string>

namespace Halvern {

// The key itself without the localization service, and where that throws.
std::string LocalizedText(const std::string& key);

// Of the active language: "de", "en-GB". Empty without one.
std::string ActiveCulture();

// As people write it in the active language, in Western digits: "12,345.6", "12.345,6" in German. Halves go up. Without
// a language as in English.
std::string LocalizedNumber(double number, int mostDecimals = 0);

} // namespace Halvern
