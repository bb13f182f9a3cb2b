#pragma once

#include "UI/Localization/LanguageParam.h"

namespace Halvern::Localization {

// For a scene's calls:
//
//     { "classType": "Halvern.Localization.LocalizationCommands", "operation": "SetActiveLanguage", "component": "./" }
struct LocalizationCommands {
    static void SetActiveLanguage(const LanguageParam* parameter);
};

// The same, with a warning.
struct LocaleCommands {
    static void SetActiveLanguage(const LanguageParam* parameter);
};

} // namespace Halvern::Localization
