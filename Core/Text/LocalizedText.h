#pragma once

#include <string>

namespace Halvern {

// For the screens of stand-ins; without the localization service the key itself.
std::string LocalizedText(const char* key);

} // namespace Halvern
