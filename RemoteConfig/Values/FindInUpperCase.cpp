#include "RemoteConfig/Values/FindInUpperCase.h"

#include "Core/Text/TextUtility.h"

namespace Halvern::Firebase {

using namespace Utility;

std::optional<std::string> FindInUpperCase(const RemoteValues& values, std::string_view key)
{
    const auto found = values.find(key);
    if (found == values.end())
        return std::nullopt;
    return TextUtility::ToCase(TextUtility::RemoveWhitespaces(found->second), TextCaseFormat::UpperCase);
}

} // namespace Halvern::Firebase
