#pragma once

#include <string>
#include <string_view>

namespace Halvern {

// Adds the text, escaped and in quotes.
void AppendEnquoted(std::string& json, std::string_view text);

} // namespace Halvern
