/*
 * Decides whether a message belongs in the filtered log by searching it for each of the set texts.
 */
#include "TesterGUI/Console/ConsoleMessageFilter.h"

#include "TesterGUI/Console/ConsoleLineHandler.h"

#include <algorithm>

namespace Halvern::TesterGUI {

void ConsoleMessageFilter::SetFilters(std::vector<std::string> strings, bool invertFilter)
{
    filterStrings = std::move(strings);
    invert = invertFilter;
}

bool ConsoleMessageFilter::ShouldDisplayMessage(const ConsoleMessage& message) const
{
    const std::string text = ignoreCase ? ToLowerCase(message.message) : message.message;
    // Empty texts are skipped, as they would be found everywhere. Without a match, only an
    // inverted filter shows the message.
    const bool isFound = std::ranges::any_of(
        filterStrings, [&](const std::string& part) { return !part.empty() && text.find(part) != std::string::npos; });
    return isFound != invert;
}

} // namespace Halvern::TesterGUI
