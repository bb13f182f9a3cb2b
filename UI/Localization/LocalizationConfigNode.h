#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "UI/Localization/Language.h"
#include "UI/Localization/LanguageTranslationsCollection.h"

#include <string>
#include <vector>

namespace Halvern::Localization::Configuration {

struct FontConfiguration {
    std::string fontName;
    float lineHeightOffset = 1; // Not read: the engine knows the height of its lines.
    std::vector<std::string> unsupportedLanguages;
};

struct LocalizationConfigNode : ConfigNode {
    static constexpr const char* ConfigKey = "localization";

    LocalizationConfigNode();
    bool WantsExternalUpdates() const override { return false; }

    bool forceDefaultLanguage = false; // In place of the system's; a stored choice still wins.
    std::string defaultLanguage = "English";
    bool returnDebugInfoInLocalizedStrings = false; // A missing text tells why, in place of its bare key.
    std::vector<Language> languages;                // In the order of display.
    LanguageTranslationsCollection languageTranslationsCollection;
    std::vector<FontConfiguration> fontsConfiguration;
};

} // namespace Halvern::Localization::Configuration
