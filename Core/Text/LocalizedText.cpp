#include "Core/Text/LocalizedText.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"

#include <unicode/numberformatter.h>

namespace Halvern {

std::string LocalizedText(const char* key)
{
    const auto* localization = Core::Localization();
    return localization ? localization->GetString(key) : key;
}

std::string LocalizedNumber(double number, int mostDecimals)
{
    const auto* localization = Core::Localization();
    const auto* language = localization ? localization->ActiveLanguage() : nullptr;
    icu::Locale locale = icu::Locale::createCanonical((language ? language->CultureInfo() : "en").c_str());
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
