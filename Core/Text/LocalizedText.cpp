#include "Core/Text/LocalizedText.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Objects/World.h"

#include <unicode/numberformatter.h>

namespace Halvern {

std::string LocalizedText(const std::string& key)
{
    std::string text = key;
    if (const auto* localization = Core::Localization())
        Engine::World::Guard(nullptr, "the localization service", [&] { text = localization->GetString(key); });
    return text;
}

std::string ActiveCulture()
{
    std::string culture;
    Engine::World::Guard(nullptr, "the localization service", [&] {
        const auto* localization = Core::Localization();
        if (const auto* language = localization ? localization->ActiveLanguage() : nullptr)
            culture = language->CultureInfo();
    });
    return culture;
}

std::string LocalizedNumber(double number, int mostDecimals)
{
    const std::string culture = ActiveCulture();
    icu::Locale locale = icu::Locale::createCanonical(culture.empty() ? "en" : culture.c_str());
    UErrorCode status = U_ZERO_ERROR;
    locale.setUnicodeKeywordValue("nu", "latn", status);
    std::string text;
    return icu::number::NumberFormatter::withLocale(locale)
        .precision(icu::number::Precision::maxFraction(mostDecimals))
        .roundingMode(UNUM_ROUND_HALFUP)
        .formatDouble(number, status)
        .toString(status)
        .toUTF8String(text);
}

} // namespace Halvern
