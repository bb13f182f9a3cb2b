#pragma once

#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// An address like "packaged:CrossPromo/KiteSeason/Icon.png" stands for a file of the game's content, so that there is
// something to show without a server. Gives where it lies, empty when it is missing; none for any other address.
std::optional<std::string> FindPackagedFile(const std::string& address);

} // namespace Halvern::CrossPromo
