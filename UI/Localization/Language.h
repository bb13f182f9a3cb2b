#pragma once

#include "Core/Services/Interfaces/ILanguage.h"

#include <string>
#include <string_view>

namespace Halvern::Localization {

class Language final : public ILanguage {
public:
    std::string name; // As SystemLanguageName gives it, or the system's choice does not find it.
    bool isSupported = true;
    std::string translatedName;
    bool rightToLeft = false;
    std::string cultureInfoName; // Empty: the usual one of this name, else the system's.

    const std::string& Name() const override { return name; }
    const std::string& TranslatedName() const override { return translatedName; }
    bool RightToLeft() const override { return rightToLeft; }
    std::string CultureInfo() const override;
};

// "German" for "de-AT", "ChineseTraditional" for "zh-TW". Empty for an unknown one.
std::string SystemLanguageName(std::string_view culture);

} // namespace Halvern::Localization
