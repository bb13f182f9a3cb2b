#include "CrossPromo/WaterfallSource/PackagedFile.h"

#include "Core/Files/FileUtility.h"

#include <string_view>

namespace Halvern::CrossPromo {

std::optional<std::string> FindPackagedFile(const std::string& address)
{
    constexpr std::string_view scheme = "packaged:";
    if (!address.starts_with(scheme))
        return {};
    return Utility::FileUtility::GetGlobalPathToFile(
        address.substr(scheme.size()), Utility::TargetDirectory::StreamingAssets);
}

} // namespace Halvern::CrossPromo
