/*
 * Tells "packaged:" addresses from all others and finds the file they stand for among the game's
 * resources.
 */
#include "CrossPromo/WaterfallSource/PackagedFile.h"

#include "Engine/Objects/Resources.h"

#include <string_view>

namespace Halvern::CrossPromo {

std::optional<std::string> FindPackagedFile(const std::string& address)
{
    constexpr std::string_view scheme = "packaged:";
    if (!address.starts_with(scheme))
        return std::nullopt;
    // A missing file gives an empty path instead of none, so that callers don't take the address
    // for one of the web.
    return Engine::Resources::Locate(address.substr(scheme.size()), {""}).value_or("");
}

} // namespace Halvern::CrossPromo
