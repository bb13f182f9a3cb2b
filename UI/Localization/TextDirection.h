#pragma once

#include <string>
#include <string_view>

namespace Halvern::Localization {

// From left to right as it is read on a screen, with Arabic letters in their joined forms.
std::string InDisplayOrder(std::string_view text);
// A text that begins with a right-to-left letter keeps that direction in its later lines, whatever they begin with.
std::string WithLinesInOneDirection(std::string text);

} // namespace Halvern::Localization
