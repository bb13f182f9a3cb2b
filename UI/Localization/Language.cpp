/*
 * Connects language names with culture codes in both directions through one table, and describes
 * the fields of Language to the engine. CultureInfo goes from a name to a code, SystemLanguageName
 * from a code back to a name. Both take the first row that fits, so the order of the rows matters.
 */
#include "UI/Localization/Language.h"

#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cctype>

namespace Halvern::Localization {

void DescribeLanguage(Engine::Types& types)
{
    types.Add<Language>("Halvern.Localization.Language")
        .Field("name", &Language::name)
        .Field("isSupported", &Language::isSupported)
        .Field("translatedName", &Language::translatedName)
        .Field("rightToLeft", &Language::rightToLeft)
        .Field("cultureInfoName", &Language::cultureInfoName);
}

namespace {

struct Culture {
    std::string_view language;
    std::string_view name;
};

// Of several rows for one language, the first has its usual culture.
constexpr Culture CultureInfos[] = {{"Afrikaans", "af"}, {"Arabic", "ar-SA"}, {"Basque", "eu"}, {"Belarusian", "be"},
    {"Bulgarian", "bg"}, {"Catalan", "ca"}, {"ChineseSimplified", "zh-CN"}, {"ChineseTraditional", "zh-HK"},
    {"ChineseTraditional", "zh-TW"}, {"ChineseTraditional", "zh-MO"}, {"Czech", "cs"}, {"Danish", "da-DK"},
    {"Dutch", "nl-NL"}, {"English", "en-US"}, {"Estonian", "et"}, {"Faroese", "fo"}, {"Finnish", "fi-FI"},
    {"French", "fr-FR"}, {"German", "de-DE"}, {"Greek", "el"}, {"Hebrew", "he"}, {"Hindi", "hi-IN"},
    {"Hungarian", "hu"}, {"Icelandic", "is"}, {"Indonesian", "id-ID"}, {"Italian", "it-IT"}, {"Japanese", "ja-JP"},
    {"Korean", "ko-KR"}, {"Latvian", "lv"}, {"Lithuanian", "lt"}, {"Malay", "ms-MY"}, {"Norwegian", "nb-NO"},
    {"Norwegian", "nn"}, {"Polish", "pl-PL"}, {"Portuguese", "pt-PT"}, {"Romanian", "ro"}, {"Russian", "ru-RU"},
    {"SerboCroatian", "sr"}, {"SerboCroatian", "hr"}, {"Slovak", "sk"}, {"Slovenian", "sl"}, {"Spanish", "es-ES"},
    {"Swedish", "sv-SE"}, {"Thai", "th-TH"}, {"Turkish", "tr-TR"}, {"Ukrainian", "uk"}, {"Vietnamese", "vi-VN"}};

// "de-DE" gives "de"; a code without a hyphen stays whole, as find then gives npos.
std::string_view WithoutRegion(std::string_view culture)
{
    return culture.substr(0, culture.find('-'));
}

} // namespace

std::string Language::CultureInfo() const
{
    if (!cultureInfoName.empty()) {
        // Takes unsigned char because isalnum is undefined for the negative values that a plain
        // char can have.
        const auto belongs = [](unsigned char unit) { return std::isalnum(unit) || unit == '-'; };
        // A configured code with any other character, such as "en_US", gives an empty string and
        // does not fall back to the table.
        return std::ranges::all_of(cultureInfoName, belongs) ? cultureInfoName : "";
    }
    // "Norwegian" has two rows and gives "nb-NO", the first.
    const auto* usual = std::ranges::find(CultureInfos, name, &Culture::language);
    return usual == std::end(CultureInfos) ? Engine::Application::SystemLanguage() : std::string(usual->name);
}

std::string SystemLanguageName(std::string_view culture)
{
    // The exact code must be tried first: cut to "zh", "zh-TW" would meet the row of "zh-CN" and
    // give "ChineseSimplified".
    const auto* found = std::ranges::find(CultureInfos, culture, &Culture::name);
    // "de-AT" has no row of its own; as "de" it meets "de-DE" and gives "German".
    if (found == std::end(CultureInfos))
        found = std::ranges::find(
            CultureInfos, WithoutRegion(culture), [](const Culture& known) { return WithoutRegion(known.name); });
    return found == std::end(CultureInfos) ? "" : std::string(found->language);
}

} // namespace Halvern::Localization
