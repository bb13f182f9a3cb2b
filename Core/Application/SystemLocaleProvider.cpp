/*
 * Finds the device's language and region when a world is first asked for them, and keeps both in
 * that world. The locale of the process comes first as a fallback; where the Java class exists,
 * its default locale replaces what it can. ICU decides whether a code counts as known.
 */
#include "Core/Application/SystemLocaleProvider.h"

#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"

#include <unicode/locid.h>

namespace Halvern {
namespace {

bool IsKnownRegion(const std::string& country)
{
    // ICU gives an empty three-letter code for a country that it does not know.
    return !country.empty() && *icu::Locale("", country.c_str()).getISO3Country();
}

bool IsKnownLanguage(const std::string& language)
{
    return !language.empty() && *icu::Locale(language.c_str()).getISO3Language();
}

struct SystemLocale {
    SystemLocale()
    {
        const icu::Locale& process = icu::Locale::getDefault();
        culture = {process.getLanguage(), process.getCountry()};
        region = {process.getCountry()};
        if (Engine::Bridge::HasClass("java.util.Locale"))
            Read(*Engine::Bridge::Class("java.util.Locale"));
    }

    void Read(const Engine::Bridge::Object& locales)
    {
        const Engine::Bridge::Value locale = locales.Call("getDefault");
        if (std::holds_alternative<std::monostate>(locale))
            return;
        const std::string country = Engine::Bridge::ToText(Engine::Bridge::ToObject(locale)->Call("getCountry"));
        const std::string language = Engine::Bridge::ToText(Engine::Bridge::ToObject(locale)->Call("getLanguage"));
        const bool isKnownRegion = IsKnownRegion(country);
        if (isKnownRegion)
            region = {country};
        // The process's language must not mix with the device's country. "de" with "AT" gives
        // "de-AT", "de" with an unknown country gives "de", and an unknown language leaves the
        // culture empty, though the region may still be set.
        culture = {};
        if (IsKnownLanguage(language))
            culture = {language, isKnownRegion ? country : ""};
    }

    CultureInfo culture;
    RegionInfo region;
};

} // namespace

const CultureInfo& SystemLocaleProvider::CultureInfo()
{
    return Engine::World::Current().Room<SystemLocale>().culture;
}

const RegionInfo& SystemLocaleProvider::RegionInfo()
{
    return Engine::World::Current().Room<SystemLocale>().region;
}

} // namespace Halvern
