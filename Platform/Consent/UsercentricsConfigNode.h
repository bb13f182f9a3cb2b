#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>

namespace Halvern::Privacy::Usercentrics {

enum class UsercentricsPopupLayout { Default = 0, Sheet = 1, BottomPopup = 2, CenterPopup = 3, Fullscreen = 4 };
enum class UsercentricsLoggerLevel { None = 0, Error = 1, Warning = 2, Debug = 3 };

// Of the consent manager.
struct UsercentricsConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "usercentrics";

    // These and the log level are read by the plug-in.
    std::string settingsId;
    std::string ruleSetId;
    std::string alternativeRuleSetId;
    UsercentricsPopupLayout popupLayout = UsercentricsPopupLayout::Default;
    bool shouldPauseVantor = true; // The game, while a screen of the manager is open.
    UsercentricsLoggerLevel loggerLevel = UsercentricsLoggerLevel::None;
    bool forcePopupDisplay = false; // Asks even where no law wants it.
};

} // namespace Halvern::Privacy::Usercentrics
