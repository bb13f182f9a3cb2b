/*
 * Checks how culture and region are derived from the locale a phone reports through the Java
 * bridge. Objects made by the test stand in for java.util.Locale, and unknown codes have to fall
 * back.
 */
#include "Core/Application/SystemLocaleProvider.h"

#include "Engine/Bridge/Bridge.h"
#include "TestSupport/TestWorld.h"

#include <memory>

using namespace Halvern;
namespace Bridge = Engine::Bridge;

TEST(SystemLocaleProvider, ReadsThePhonesLocaleAndFallsBackWhereItIsUnknown)
{
    std::string usualRegion;
    {
        // The region found without a phone's locale, used below as the expected fallback. The
        // block ends this world before the loop creates its own.
        TestWorld world;
        usualRegion = SystemLocaleProvider::RegionInfo().TwoLetterISORegionName;
    }
    struct Case {
        std::string language, country, culture, region;
    };
    // Language and country fall back separately. With the unknown country QQ the culture is "de"
    // alone and the region the usual one; an unknown language leaves no culture name but keeps the
    // region AT.
    for (const auto& [language, country, culture, region] :
        {Case{"de", "AT", "de-AT", "AT"}, {"de", "QQ", "de", usualRegion}, {"qqq", "AT", "", "AT"}}) {
        TestWorld world;
        const auto locale = std::make_shared<Bridge::Object>("java.util.Locale",
            std::map<std::string, Bridge::Object::Method>{
                {"getLanguage", [&](Bridge::Arguments) -> Bridge::Value { return language; }},
                {"getCountry", [&](Bridge::Arguments) -> Bridge::Value { return country; }}});
        // This object plays the class with its static getDefault, which hands out the instance
        // above. Both have to exist before the provider is asked.
        Bridge::Provide(std::make_shared<Bridge::Object>("java.util.Locale",
            std::map<std::string, Bridge::Object::Method>{
                {"getDefault", [&](Bridge::Arguments) -> Bridge::Value { return locale; }}}));
        EXPECT_EQ(SystemLocaleProvider::CultureInfo().Name(), culture);
        EXPECT_EQ(SystemLocaleProvider::RegionInfo().TwoLetterISORegionName, region);
    }
}
