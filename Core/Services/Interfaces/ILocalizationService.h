#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/ILanguage.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Font;
}

namespace Halvern::Localization {

class ILanguageChangeObserver {
public:
    virtual ~ILanguageChangeObserver() = default;

    virtual void OnRegisteredToLanguageChanges() = 0;
    // Also when the service stops.
    virtual void OnUnregisteredFromLanguageChanges() = 0;
    virtual void OnLanguageChanged(const ILanguage& language) = 0;
};

// As the engine's Application::SystemLanguage gives it: "de", "en-GB".
struct SystemLanguage {
    std::string culture;
};

// The texts of the chosen language. Names of languages are compared without regard to letter case. Main thread only.
class ILocalizationService : public IAsyncCoreService {
public:
    // None when the configuration has no usable language.
    virtual const ILanguage* ActiveLanguage() const = 0;
    // None, after a message, for one that is unknown or unsupported.
    virtual const ILanguage* GetLanguage(std::string_view languageName) const = 0;
    // The usable ones, in the order of the configuration.
    virtual std::vector<const ILanguage*> GetAllLanguages() const = 0;
    virtual std::vector<std::string> GetAllLanguageNames() const = 0;

    // The choice is saved. None is a programming error.
    virtual void SetActiveLanguage(const ILanguage* language) = 0;
    void SetActiveLanguage(std::string_view language) { SetActiveLanguage(GetLanguage(language)); }
    virtual void SetActiveLanguage(const SystemLanguage& language) = 0;

    // A missing text is a warning, and reads as its key.
    virtual bool TryGetString(std::string_view key, const ILanguage* language, std::string& stringValue) const = 0;
    bool TryGetString(std::string_view key, std::string_view language, std::string& stringValue) const
    {
        return TryGetString(key, GetLanguage(language), stringValue);
    }
    bool TryGetString(std::string_view key, std::string& stringValue) const
    {
        return TryGetString(key, ActiveLanguage(), stringValue);
    }
    std::string GetString(std::string_view key, const ILanguage* language) const
    {
        std::string text;
        TryGetString(key, language, text);
        return text;
    }
    std::string GetString(std::string_view key, std::string_view language) const
    {
        return GetString(key, GetLanguage(language));
    }
    std::string GetString(std::string_view key) const { return GetString(key, ActiveLanguage()); }

    // With the values in the places {0}, {1} ... Throws FormatException for a place that is broken or has no value.
    virtual bool TryGetStringFormat(
        std::string_view key, std::string& stringValue, const std::vector<std::string>& values) const = 0;
    std::string GetStringFormat(std::string_view key, const std::vector<std::string>& values) const
    {
        std::string text;
        TryGetStringFormat(key, text, values);
        return text;
    }

    virtual std::vector<std::string> GetAllStrings(const ILanguage* language) const = 0;
    std::vector<std::string> GetAllStrings() const { return GetAllStrings(ActiveLanguage()); }
    std::vector<std::string> GetAllLocales(std::string_view language) const
    {
        return GetAllStrings(GetLanguage(language));
    }
    std::vector<std::string> GetAllLocales() const { return GetAllStrings(); }

    // In the order of display, with Arabic letters joined. Never for a label, which does both by itself.
    virtual std::string ApplyBiDi(std::string_view text) const = 0;

    // Can it show every text of the language? None for either is a programming error.
    virtual bool FontSupportsLanguage(const Engine::Font* font, const ILanguage* language) = 0;
    bool ValidateFont(const Engine::Font* font, std::string_view language)
    {
        return FontSupportsLanguage(font, GetLanguage(language));
    }
    // This font if it can, else the default one.
    virtual Engine::Font* ValidateFontForCurrentLanguage(Engine::Font* sourceFont) = 0;

    // An observer unregisters before it dies, which it may do while it is told of a change.
    virtual void RegisterILanguageChangeObserver(ILanguageChangeObserver& observer) = 0;
    virtual void UnregisterILanguageChangeObserver(ILanguageChangeObserver& observer) = 0;
    // After the observers.
    virtual Engine::Event<const ILanguage&>& LanguageChanged() = 0;
};

} // namespace Halvern::Localization
