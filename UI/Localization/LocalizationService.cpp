/*
 * Settles the language at start, turns keys into texts and tells observers when the language
 * changes. Initialize fetches the configuration node, and ChooseStartLanguage picks a name that
 * ends in SetActiveLanguage, where later changes go too. Requests for texts pass through LookUp
 * and TextsOf into the live configuration tree. Languages are handed around as pointers into the
 * node's own list, so they are compared by address and hold only as long as that list. The verdict
 * on a font is worked out from all the texts of a language and then remembered.
 */
#include "UI/Localization/LocalizationService.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Text/FontUtility.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/Text.h"
#include "UI/Localization/CompositeFormat.h"
#include "UI/Localization/TextDirection.h"

#include <algorithm>

namespace Halvern::Localization {

void DescribeLocalizationService(Engine::Types& types)
{
    // The data service is named as one to start after because ChooseStartLanguage reads the stored
    // choice from it.
    types.Add<LocalizationService>("Halvern.Localization.LocalizationService")
        .Base<ILocalizationService>()
        .FormerlyKnownAs("Halvern.Localization.Locale")
        .FormerlyKnownAs("Halvern.Localization.LocaleService")
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService, Data::IDataService>());
}

namespace {

// Stored choices are found under this key, so another value would lose them.
constexpr const char* LanguagePropertyKey = "localeLang";
constexpr const char* NoLanguageToSet =
    "Language to set is null, or the used language identifier is incorrect and the language is not defined in Config";

// Gives the form under which the translations are keyed. Names are compared in it as well, so the
// search for a language and the search for its texts agree.
std::string Lowered(std::string_view languageName)
{
    return Configuration::LanguageTranslationsCollection::ConvertLanguageToConfigString(languageName);
}

// Passes over the places for values, which are never shown.
bool CanShow(const Engine::Font& font, std::string_view text)
{
    // True from a single opening brace to the brace that closes it.
    bool isInPlace = false;
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t begin = position;
        const char32_t character = Engine::ReadUtf8(text, position);
        const bool isBrace = character == U'{' || character == U'}';
        // Inside a place a brace never counts as doubled. In "{0}}}" the first closing brace ends
        // the place, and the other two are one brace that is shown, so the font must have it.
        const bool isDoubled = isBrace && !isInPlace && position < text.size() && text[position] == text[begin];
        if (isBrace && !isDoubled) {
            // Catches an opening brace inside a place and a closing one outside. It only warns:
            // the check goes on, and the font is not refused for it.
            if (isInPlace == (character == U'{'))
                Log::WarningFormat("Incorrect curly brackets sequence in phrase '{0}'", text);
            isInPlace = character == U'{';
        } else if (!isInPlace && !Utility::FontUtility::FontHasCharacter(font, character)) {
            Log::WarningFormat("Unsupported character '{0}' ({1}) in text \"{2}\"",
                text.substr(begin, position - begin), static_cast<unsigned>(character), text);
            return false;
        }
        // Steps over the second brace of a pair, which would otherwise be read as the start or end
        // of a place.
        position += isDoubled ? 1 : 0;
    }
    return true;
}

} // namespace

// Observers are told here too if Deinitialize has not run. After it the map is empty, unless
// someone has registered since.
LocalizationService::~LocalizationService()
{
    UnregisterAll();
}

void LocalizationService::Initialize(std::function<void(bool)> callback)
{
    config = &Core::Config();
    configNode = Core::Config().GetConfigNode<Configuration::LocalizationConfigNode>();
    // The old pointer leads into the list of the node that was just replaced, so it must not
    // outlive it.
    activeLanguage = nullptr;
    // With no languages at all there is no active one, and the start still reports success.
    if (!configNode->languages.empty())
        ChooseStartLanguage();
    callback(true);
}

void LocalizationService::Deinitialize(std::function<void()> callback)
{
    UnregisterAll();
    callback();
}

void LocalizationService::ChooseStartLanguage()
{
    std::string initial = SystemLanguageName(Engine::Application::SystemLanguage());
    // The system's language gives way to the default when that is forced or when the system's has
    // no name. Either one is only the initial value of the property below.
    if (configNode->forceDefaultLanguage || initial.empty())
        initial = configNode->defaultLanguage;
    Log::InfoFormat("Resolved initial language identifier: '{0}'.", initial);

    auto* data = Core::GetService<Data::IDataService>();
    activeLanguageProperty =
        data ? data->GetProperty<std::string>(LanguagePropertyKey, initial, data->DefaultLocalContainerKey()) : nullptr;
    // Without the data service, a property that is not tied to it holds the name, so the code
    // below can count on having one.
    if (!activeLanguageProperty)
        activeLanguageProperty = std::make_shared<SmartProperty<std::string>>(initial);
    Log::InfoFormat("Language identifier after save: '{0}'.", activeLanguageProperty->Value());

    // A stored name can belong to a language that the configuration no longer has or no longer
    // supports. The fallback then replaces it in the property too.
    if (!GetLanguage(activeLanguageProperty->Value())) {
        activeLanguageProperty->SetValue(FallbackLanguageName());
        Log::InfoFormat("Language identifier after fallback: '{0}'.", activeLanguageProperty->Value());
    }
    Log::InfoFormat("Starting localization with language identifier '{0}'.", activeLanguageProperty->Value());
    // Looked up again because the fallback can be unusable as well. SetActiveLanguage treats null
    // as a wrong argument, so that case is logged here.
    if (const ILanguage* language = GetLanguage(activeLanguageProperty->Value()))
        SetActiveLanguage(language);
    else
        Log::Error(NoLanguageToSet);
}

std::string LocalizationService::FallbackLanguageName() const
{
    const std::vector<std::string> names = GetAllLanguageNames();
    // With no supported language the default's name comes back although GetLanguage refuses it, so
    // the caller has to check the result.
    if (GetLanguage(configNode->defaultLanguage) || names.empty())
        return configNode->defaultLanguage;
    const auto english = std::ranges::find_if(
        names, [](const std::string& name) { return Lowered(name).find("english") != std::string::npos; });
    // The default was not usable: a name containing "english" comes next, then the first in the
    // order of display.
    return english == names.end() ? names.front() : *english;
}

const ILanguage* LocalizationService::GetLanguage(std::string_view languageName) const
{
    // The first entry with the name decides. If it is unsupported the answer is null, even if a
    // later entry has the same name.
    const auto found = std::ranges::find(
        configNode->languages, Lowered(languageName), [](const Language& language) { return Lowered(language.name); });
    if (found == configNode->languages.end())
        Log::ErrorFormat("There's no language with identifier: '{0}' in the Localization Config Node.", languageName);
    else if (!found->isSupported)
        Log::WarningFormat("Language `{0}` is in config, but is unsupported.", languageName);
    else
        return &*found;
    return nullptr;
}

std::vector<const ILanguage*> LocalizationService::GetAllLanguages() const
{
    std::vector<const ILanguage*> usable;
    // Keeps the configured order, on which the last choice of FallbackLanguageName depends.
    for (const Language& language : configNode->languages) {
        if (language.isSupported)
            usable.push_back(&language);
    }
    return usable;
}

std::vector<std::string> LocalizationService::GetAllLanguageNames() const
{
    std::vector<std::string> names;
    for (const ILanguage* language : GetAllLanguages())
        names.push_back(language->Name());
    return names;
}

void LocalizationService::SetActiveLanguage(const ILanguage* language)
{
    // Null changes nothing: the active language stays and nobody is told.
    if (!language)
        return Exceptions::Throw(std::invalid_argument(NoLanguageToSet));
    if (language == activeLanguage)
        return;
    // The comparison is by address, so a language object made elsewhere is refused even if its
    // name matches. An unsupported one is refused too.
    if (std::ranges::count(GetAllLanguages(), language) == 0)
        return Log::ErrorFormat("Attempting to set language '{0}' but it is not defined in Config", language->Name());
    // The pointer and the stored name change before anyone is told, so a handler that asks for the
    // active language gets the new one. Registered observers hear of it before the handlers of
    // LanguageChanged.
    activeLanguage = language;
    if (activeLanguageProperty)
        activeLanguageProperty->SetValue(language->Name());
    tellObservers.Raise();
    languageChanged.Raise(*activeLanguage);
}

void LocalizationService::SetActiveLanguage(const SystemLanguage& language)
{
    SetActiveLanguage(SystemLanguageName(language.culture));
}

std::shared_ptr<PropertyTree> LocalizationService::TextsOf(const ILanguage& language) const
{
    // Each step down the tree can be missing, and then the result is null, as it is before
    // Initialize has set config.
    const auto node = config ? config->GetPropertyTree(Configuration::LocalizationConfigNode::ConfigKey) : nullptr;
    const auto all = node ? node->GetPropertyTree("languageTranslationsCollection") : nullptr;
    return all ? all->GetPropertyTree(Lowered(language.Name())) : nullptr;
}

bool LocalizationService::LookUp(
    std::string_view operation, std::string_view key, const ILanguage* language, std::string& text) const
{
    // The text is filled on failure too, with the key or, if debug info is on, with the reason.
    // For a key "menu.play" that English lacks, it is "menu.play" or "key not found in lang
    // English / menu.play". An empty key is tested first and gives no warning.
    const bool explains = configNode->returnDebugInfoInLocalizedStrings;
    if (key.empty()) {
        text = explains ? "key is empty" : "";
        return false;
    }
    if (!language) {
        Log::WarningFormat("Language passed to '{0}' is null.", operation);
        text = explains ? Format("language is null / {0}", key) : std::string(key);
        return false;
    }
    const auto texts = TextsOf(*language);
    // A patch that is taken back leaves null where it had added a text.
    if (const auto found = texts ? texts->GetProperty(key) : nullptr; found && !found->IsNull()) {
        text = found->Value();
        return true;
    }
    Log::WarningFormat("Key '{0}' not found in localization data for '{1}'", key, language->Name());
    text = explains ? Format("key not found in lang {0} / {1}", language->Name(), key) : std::string(key);
    return false;
}

bool LocalizationService::TryGetString(std::string_view key, const ILanguage* language, std::string& stringValue) const
{
    return LookUp("TryGetString", key, language, stringValue);
}

bool LocalizationService::TryGetStringFormat(
    std::string_view key, std::string& stringValue, const std::vector<std::string>& values) const
{
    if (!LookUp("TryGetStringFormat", key, activeLanguage, stringValue))
        return false;
    // Only a text that was found is formatted, so braces in a bare key are left alone. A
    // FormatException goes on to the caller.
    stringValue = CompositeFormat(stringValue, values);
    return true;
}

std::vector<std::string> LocalizationService::GetAllStrings(const ILanguage* language) const
{
    std::vector<std::string> all;
    // No language and no texts both give an empty list, which FontSupportsLanguage takes as
    // supported.
    if (const auto texts = language ? TextsOf(*language) : nullptr) {
        for (const auto& [key, text] : texts->Properties()) {
            if (!text->IsNull())
                all.push_back(text->Value());
        }
    }
    return all;
}

std::string LocalizationService::ApplyBiDi(std::string_view text) const
{
    return InDisplayOrder(text);
}

bool LocalizationService::FontSupportsLanguage(const Engine::Font* font, const ILanguage* language)
{
    if (!language || !font) {
        Exceptions::Throw(
            std::invalid_argument(language ? "Font to validate cannot be null" : "Language cannot be null"));
        return false;
    }
    // The configured exclusions come before the remembered answers and are not stored with them.
    // Both names must match exactly here, unlike in GetLanguage.
    for (const Configuration::FontConfiguration& entry : configNode->fontsConfiguration) {
        if (entry.fontName == font->Name() && std::ranges::count(entry.unsupportedLanguages, language->Name()) > 0)
            return false;
    }
    // A new pair starts as false, and isNew tells it from a remembered false. The walk through all
    // the texts is thus done once for a font and language.
    const auto [answer, isNew] = fontSupport.try_emplace({font->Number(), language->Name()});
    if (isNew)
        answer->second = std::ranges::all_of(
            GetAllStrings(language), [font](const std::string& text) { return CanShow(*font, text); });
    return answer->second;
}

Engine::Font* LocalizationService::ValidateFontForCurrentLanguage(Engine::Font* sourceFont)
{
    // Needs an active language, since FontSupportsLanguage rejects null as an argument. ChooseFont
    // checks for one before it calls this.
    return FontSupportsLanguage(sourceFont, activeLanguage) ? sourceFont : Utility::FontUtility::DefaultFont();
}

void LocalizationService::RegisterILanguageChangeObserver(ILanguageChangeObserver& observer)
{
    // The language is read when the event is raised, not at registration. The observer is held by
    // address, so it must unregister before it is destroyed. Registering it again replaces its
    // entry.
    languageChangeObservers[&observer] =
        tellObservers.Subscribe([this, &observer] { observer.OnLanguageChanged(*activeLanguage); });
    observer.OnRegisteredToLanguageChanges();
}

void LocalizationService::UnregisterILanguageChangeObserver(ILanguageChangeObserver& observer)
{
    // The subscription is dropped before the observer is told. The call below is made even for an
    // observer that was not registered.
    languageChangeObservers.erase(&observer);
    observer.OnUnregisteredFromLanguageChanges();
}

void LocalizationService::UnregisterAll()
{
    // The map is emptied before the first call, so an observer that registers or unregisters from
    // within it does not disturb this loop.
    for (const auto& [observer, subscription] : std::exchange(languageChangeObservers, {}))
        observer->OnUnregisteredFromLanguageChanges();
}

} // namespace Halvern::Localization
