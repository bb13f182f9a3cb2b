#pragma once

#include <string>

namespace Halvern::Localization {

// One of the configured languages. Belongs to the running service.
class ILanguage {
public:
    virtual ~ILanguage() = default;

    virtual const std::string& Name() const = 0;           // "German".
    virtual const std::string& TranslatedName() const = 0; // "Deutsch".
    virtual bool RightToLeft() const = 0;
    // Whose rules of letter case hold ("de-DE"); empty for those common to all languages.
    virtual std::string CultureInfo() const = 0;
};

} // namespace Halvern::Localization
