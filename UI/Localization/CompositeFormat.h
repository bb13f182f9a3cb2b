#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern::Localization {

struct FormatException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Puts the values into the places {0}, {1} ...; "{{" and "}}" are braces. A width or a number format after the index is
// passed over, so the text may come from anywhere. Throws FormatException for a place that is broken or has no value.
std::string CompositeFormat(std::string_view text, const std::vector<std::string>& values);

} // namespace Halvern::Localization
