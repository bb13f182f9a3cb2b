/*
 * Declares the service that keeps the configured languages, the active one among them, and the
 * answers to font checks. Until Initialize runs, configNode is a freshly built node, so questions
 * about languages have a list to read, while config is null and no texts are found. The language
 * pointers that it hands out belong to the node's list.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "UI/Localization/LocalizationConfigNode.h"

#include <map>
#include <memory>
#include <utility>

namespace Halvern::Localization {

// Reads the texts from the configuration at each request, so a patch shows with the next one.
class LocalizationService final : public AsyncCoreService<ILocalizationService> {
public:
    ~LocalizationService() override;

    using ILocalizationService::GetAllStrings;
    using ILocalizationService::SetActiveLanguage;
    using ILocalizationService::TryGetString;

    const ILanguage* ActiveLanguage() const override { return activeLanguage; }
    // Null for an unknown name and for an unsupported language, each with its own log entry.
    const ILanguage* GetLanguage(std::string_view languageName) const override;
    std::vector<const ILanguage*> GetAllLanguages() const override;
    std::vector<std::string> GetAllLanguageNames() const override;
    void SetActiveLanguage(const ILanguage* language) override;
    void SetActiveLanguage(const SystemLanguage& language) override;

    bool TryGetString(std::string_view key, const ILanguage* language, std::string& stringValue) const override;
    bool TryGetStringFormat(
        std::string_view key, std::string& stringValue, const std::vector<std::string>& values) const override;
    std::vector<std::string> GetAllStrings(const ILanguage* language) const override;
    std::string ApplyBiDi(std::string_view text) const override;

    // Not const because it remembers its answer in fontSupport.
    bool FontSupportsLanguage(const Engine::Font* font, const ILanguage* language) override;
    Engine::Font* ValidateFontForCurrentLanguage(Engine::Font* sourceFont) override;

    void RegisterILanguageChangeObserver(ILanguageChangeObserver& observer) override;
    void UnregisterILanguageChangeObserver(ILanguageChangeObserver& observer) override;
    Engine::Event<const ILanguage&>& LanguageChanged() override { return languageChanged; }

private:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override;
    void ChooseStartLanguage();
    std::string FallbackLanguageName() const;
    void UnregisterAll();
    // None when the language has no texts.
    std::shared_ptr<PropertyTree> TextsOf(const ILanguage& language) const;
    // The operation's name only serves the warning about a null language.
    bool LookUp(std::string_view operation, std::string_view key, const ILanguage* language, std::string& text) const;

    // The whole configuration, from which TextsOf starts. Null before Initialize.
    const PropertyTree* config = nullptr;
    std::shared_ptr<Configuration::LocalizationConfigNode> configNode =
        std::make_shared<Configuration::LocalizationConfigNode>();
    // Points into the languages of configNode, or is null. It must be reset whenever the node is
    // replaced.
    const ILanguage* activeLanguage = nullptr;
    // Holds the name of the language, not the pointer. It is null until ChooseStartLanguage has
    // run.
    std::shared_ptr<SmartProperty<std::string>> activeLanguageProperty;
    // Keyed by address, one subscription for each observer. Erasing an entry lets go of its
    // subscription.
    std::map<ILanguageChangeObserver*, Engine::Subscription> languageChangeObservers;
    // Kept apart from languageChanged so that registered observers come before its handlers.
    Engine::Event<> tellObservers;
    Engine::Event<const ILanguage&> languageChanged;
    std::map<std::pair<std::uint32_t, std::string>, bool> fontSupport; // By the font's number and the language's name.
};

} // namespace Halvern::Localization
