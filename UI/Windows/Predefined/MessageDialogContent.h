#pragma once

#include "UI/Localization/LocalizedText.h"

#include <optional>
#include <string>
#include <vector>

namespace Halvern::UI::PredefinedWindows {

// What a message dialog says. A title or message that is empty is not shown.
struct MessageDialogContent {
    Localization::LocalizedText titleContent;
    Localization::LocalizedText textContent;
    std::optional<std::vector<Localization::LocalizedText>> buttonsContent; // None: the buttons stay as they are.
    int buttonToPressWhenHiding = 0; // The answer when it is closed in another way than by a button.

    // The older form: keys, and parameters that read the same in every language.
    std::string title;
    std::string text;
    std::vector<std::string> titleParams;
    std::vector<std::string> textParams;
    std::vector<std::string> buttons;
    std::vector<std::vector<std::string>> buttonParams;

    // Moves what stands in the older form into the present one. The dialog does this by itself.
    void Normalize();
};

} // namespace Halvern::UI::PredefinedWindows
