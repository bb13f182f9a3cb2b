#pragma once

#include <string>
#include <vector>

namespace Halvern::TesterGUI {

struct ConsoleMessage;

// Lets messages through that hold one of its texts, or only the others.
class ConsoleMessageFilter {
public:
    void SetFilters(std::vector<std::string> strings, bool invertFilter);
    const std::vector<std::string>& FilterStrings() const { return filterStrings; }
    bool ShouldDisplayMessage(const ConsoleMessage& message) const;

    bool ignoreCase = false; // The texts are in small letters then.

private:
    std::vector<std::string> filterStrings;
    bool invert = false;
};

} // namespace Halvern::TesterGUI
