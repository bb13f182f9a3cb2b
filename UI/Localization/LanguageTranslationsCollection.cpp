/*
 * Builds a property tree with one subtree of keys and texts for each named language, leaving out
 * entries without a language name or key.
 */
#include "UI/Localization/LanguageTranslationsCollection.h"

#include "Core/Text/TextUtility.h"

namespace Halvern::Localization::Configuration {

std::shared_ptr<PropertyTree> LanguageTranslationsCollection::Serialize() const
{
    auto tree = std::make_shared<PropertyTree>();
    for (const auto& [languageName, translations] : languageTranslations) {
        if (languageName.empty())
            continue;
        auto texts = std::make_shared<PropertyTree>();
        for (const auto& [key, value] : translations) {
            if (!key.empty())
                texts->AddProperty(key, value);
        }
        // "German" is stored under "german", so whoever looks for a language in the tree has to
        // convert its name in the same way.
        tree->AddPropertyTree(ConvertLanguageToConfigString(languageName), texts);
    }
    return tree;
}

std::string LanguageTranslationsCollection::ConvertLanguageToConfigString(std::string_view languageName)
{
    return Utility::TextUtility::ToCase(languageName, Utility::TextCaseFormat::LowerCase);
}

} // namespace Halvern::Localization::Configuration
