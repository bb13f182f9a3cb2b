#pragma once

#include "Core/Text/TextUtility.h"
#include "Engine/Canvas/Text/TextBlock.h"
#include "UI/Localization/LanguageFollower.h"

#include <concepts>
#include <string>
#include <vector>

namespace Engine {
class Types;
}

namespace Halvern::Localization {

enum class WrapMode { NotAllowed = 0, Allowed = 1 };

// What the labels on a canvas and in the world share: it chooses the words and the font, and the engine lays them out.
// A change shows at once; on a label that is off, or before the framework is up, as soon as it can.
class LocalizedLabelController : public LanguageFollower {
public:
    // Shows the translation of a KEY. Parameters that are not given stay as they were.
    void SetText(std::string key, const std::vector<std::string>& newParameters = {});
    template<std::convertible_to<std::string>... Texts>
    void SetText(std::string key, const std::string& first, const Texts&... others)
    {
        SetText(std::move(key), std::vector<std::string>{first, others...});
    }
    // Shows the text as it is, with the parameters in its places.
    void SetTextDirectly(std::string rawText, const std::vector<std::string>& newParameters = {});
    template<std::convertible_to<std::string>... Texts>
    void SetTextDirectly(std::string rawText, const std::string& first, const Texts&... others)
    {
        SetTextDirectly(std::move(rawText), std::vector<std::string>{first, others...});
    }

    const std::vector<std::string>& Parameters() const { return parameters; }
    // Those beyond the given ones stay.
    void SetParameters(const std::vector<std::string>& newParameters);
    template<std::convertible_to<std::string>... Texts>
    void SetParameters(const std::string& first, const Texts&... others)
    {
        SetParameters(std::vector<std::string>{first, others...});
    }
    void ReplaceParameters(std::vector<std::string> all) { Change(parameters, std::move(all)); }
    void SetParameter(int index, std::string value);

    const std::string& LocalizedStringKey() const { return localizedStringKey; }
    // Unlike SetText, this leaves a raw text standing.
    void SetLocalizedStringKey(std::string key) { Change(localizedStringKey, std::move(key)); }
    bool UseNonLocalizedTextInput() const { return useNonLocalizedTextInput; }
    void SetUseNonLocalizedTextInput(bool value) { Change(useNonLocalizedTextInput, value); }
    bool UseLanguageFontForNonLocalized() const { return useLanguageFontForNonLocalized; }
    void SetUseLanguageFontForNonLocalized(bool value) { Change(useLanguageFontForNonLocalized, value); }
    WrapMode Wrapping() const { return wrapMode; }
    void SetWrapping(WrapMode value) { Change(wrapMode, value); }
    Utility::TextCaseFormat CaseFormat() const { return caseFormat; }
    void SetCaseFormat(Utility::TextCaseFormat value) { Change(caseFormat, value); }

    // The font that it shows whenever that can show the text. None: the default one.
    Engine::Font* InitialFont() const { return initialFont.Get(); }
    void SetFont(Engine::Font* value);
    bool UsingReplacementFont() const { return usingReplacementFont; }
    Engine::Event<> FontChanged;

    void MarkDirty();

    static void Describe(Engine::Types& types);

protected:
    // What the engine draws.
    struct Shown {
        std::string* text = nullptr; // None while the label is off.
        Engine::TextLook* look = nullptr;
    };
    virtual Shown Target() = 0;
    // After each update.
    virtual void UpdatedInternal() { }

    // When the label is switched on.
    void UpdateIfDirty();
    // Lets the engine shrink and wrap as the settings say.
    void Fit(Engine::TextLook& look) const;
    template<class T>
    void Change(T& setting, T value)
    {
        if (setting == value)
            return;
        setting = std::move(value);
        MarkDirty();
    }

private:
    void FollowLanguage() final { MarkDirty(); }
    // For a scene's calls, which have one argument.
    void SetKey(std::string key) { SetText(std::move(key)); }
    void SetNonLocalizedText(std::string rawText) { SetTextDirectly(std::move(rawText)); }
    void TakeAuthored(const Shown& shown);
    std::string GetTranslatedString(const ILocalizationService* service) const;
    void ChooseFont(ILocalizationService* service, const Shown& shown);

    WrapMode wrapMode = WrapMode::NotAllowed;
    bool useNonLocalizedTextInput = false;
    std::string nonLocalizedText;
    bool useLanguageFontForNonLocalized = false; // Checks the font against the language, not against the raw text.
    std::string localizedStringKey;
    std::vector<std::string> parameters;
    int maxWrapLines = 0; // 0: any number.
    Utility::TextCaseFormat caseFormat = Utility::TextCaseFormat::Raw;
    Engine::Ref<Engine::Font> initialFont;
    bool usingReplacementFont = false;
    bool hasOwnText = false; // What the engine's label holds no longer counts as authored.
    bool isDirty = true;
};

} // namespace Halvern::Localization
