#pragma once

#include <string>

namespace Halvern::UI {

// For buttons in scenes: { "classType": "Halvern.UI.UICommands", "operation": "ShowWindow", "text": "Settings" }.
class UICommands {
public:
    static void ShowWindow(const std::string& windowKey);
    static void HideWindow(const std::string& windowKey);
};

} // namespace Halvern::UI
