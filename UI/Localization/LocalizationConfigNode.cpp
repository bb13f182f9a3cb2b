/*
 * Registers the localization settings with the engine's type system by name and member pointer,
 * and builds the state that a node has before anything is loaded into it. The translations
 * collection names no fields here and leans on its custom JSON base, while the fonts and the node
 * itself are described field by field.
 */
#include "UI/Localization/LocalizationConfigNode.h"

#include "Core/Serialization/JsonAnnotations.h"
#include "Engine/Types/Types.h"

namespace Halvern::Localization {

void DescribeLocalizationConfigNode(Engine::Types& types)
{
    using namespace Configuration;
    types.Add<FontConfiguration>("Halvern.Localization.Configuration.FontConfiguration")
        .Field("fontName", &FontConfiguration::fontName)
        .Field("lineHeightOffset", &FontConfiguration::lineHeightOffset)
        .Field("unsupportedLanguages", &FontConfiguration::unsupportedLanguages);
    types.Add<LanguageTranslationsCollection>("Halvern.Localization.Configuration.LanguageTranslationsCollection")
        .Base<ICustomJsonSerialization>();
    types.Add<LocalizationConfigNode>("Halvern.Localization.Configuration.LocalizationConfigNode")
        .Base<ConfigNode>()
        .FormerlyKnownAs("Halvern.Localization.Config.LocaleConfigNode")
        .With(JsonDisplayFidelity(DisplayFidelityLevel::All))
        .Field("forceDefaultLanguage", &LocalizationConfigNode::forceDefaultLanguage)
        .Field("defaultLanguage", &LocalizationConfigNode::defaultLanguage)
        .Field("returnDebugInfoInLocalizedStrings", &LocalizationConfigNode::returnDebugInfoInLocalizedStrings)
        .Field("languages", &LocalizationConfigNode::languages)
        .Field("languageTranslationsCollection", &LocalizationConfigNode::languageTranslationsCollection)
        .Field("fontsConfiguration", &LocalizationConfigNode::fontsConfiguration);
}

Configuration::LocalizationConfigNode::LocalizationConfigNode()
{
    // The name equals the initial value of defaultLanguage, so that default points to an entry in
    // the list. The reference holds only until the list grows again, so this entry is filled
    // before another could be added.
    Language& english = languages.emplace_back();
    english.name = english.translatedName = "English";
    english.cultureInfoName = "en-US";
}

} // namespace Halvern::Localization
