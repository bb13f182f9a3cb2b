#include "TesterGUI/Service/PrefsParam.h"

#include "Core/Text/TextUtility.h"

namespace Halvern::TesterGUI {

std::optional<bool> ParseBool(std::string_view text)
{
    const std::string word =
        Utility::TextUtility::ToCase(Utility::TextUtility::RemoveWhitespaces(text), Utility::TextCaseFormat::LowerCase);
    if (word == "true")
        return true;
    if (word == "false")
        return false;
    return std::nullopt;
}

} // namespace Halvern::TesterGUI
