#pragma once

#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// An address like "packaged:CrossPromo/Pictures/kite.png" stands for a file that comes with the game, so that there is
// something to show without a server. Gives its path; none for any other address.
std::optional<std::string> FindPackagedFile(const std::string& address);

} // namespace Halvern::CrossPromo
