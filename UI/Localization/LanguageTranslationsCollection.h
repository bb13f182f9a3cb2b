#pragma once

#include "Core/Serialization/Json.h"

#include <string>
#include <string_view>
#include <vector>

namespace Halvern::Localization::Configuration {

struct TranslationKeyValue {
    std::string key;
    std::string value;
};

struct LanguageTranslations {
    std::string languageName;
    std::vector<TranslationKeyValue> translationKeyValues;
};

// Writes texts in the form that the configuration has them in: one tree for each language, one property for each key.
// It reads nothing back: the service looks into the tree itself.
struct LanguageTranslationsCollection : ICustomJsonSerialization {
    std::vector<LanguageTranslations> languageTranslations;

    std::shared_ptr<PropertyTree> Serialize() const override;
    void Deserialize(const PropertyTree&) override { }

    static std::string ConvertLanguageToConfigString(std::string_view languageName);
};

} // namespace Halvern::Localization::Configuration
