/*
 * Works out the words and the font of a label and writes them into what the engine draws. The
 * setters store their value and go through MarkDirty, and so does a change of language.
 * UpdateIfDirty does the work once there is a target and the label can follow the language; until
 * then the label stays dirty. The text is translated, put in its case and given its direction
 * before the font is chosen.
 */
#include "UI/Localization/LocalizedLabelController.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Text/FontUtility.h"
#include "Core/Text/LocalizedText.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "UI/Localization/CompositeFormat.h"
#include "UI/Localization/TextDirection.h"

#include <algorithm>
#include <utility>

namespace Halvern::Localization {

using Utility::TextCaseFormat;

void LocalizedLabelController::Describe(Engine::Types& types)
{
    using Controller = LocalizedLabelController;
    types.AddEnumeration<WrapMode>(
        "Halvern.Localization.WrapMode", {{"NotAllowed", WrapMode::NotAllowed}, {"Allowed", WrapMode::Allowed}});
    types.AddEnumeration<TextCaseFormat>("Halvern.Utility.TextCaseFormat",
        {{"Raw", TextCaseFormat::Raw}, {"UpperCase", TextCaseFormat::UpperCase},
            {"LowerCase", TextCaseFormat::LowerCase}, {"SentenceCase", TextCaseFormat::SentenceCase},
            {"TitleCase", TextCaseFormat::TitleCase}});
    types.Add<Controller>("Halvern.Localization.LocalizedLabelController")
        .Field("localeKey", &Controller::localizedStringKey, Engine::FormerName("localizedStringKey"))
        .Field("parameters", &Controller::parameters)
        .Field("wrapMode", &Controller::wrapMode)
        .Field("maxWrapLines", &Controller::maxWrapLines)
        .Field("caseFormat", &Controller::caseFormat)
        .Field("useNonLocalizedTextInput", &Controller::useNonLocalizedTextInput)
        .Field("nonLocalizedText", &Controller::nonLocalizedText)
        .Field("useLanguageFontForNonLocalized", &Controller::useLanguageFontForNonLocalized)
        .Field("initialFont", &Controller::initialFont)
        .Operation("SetText", &Controller::SetKey)
        .Operation("SetTextDirectly", &Controller::SetNonLocalizedText);
}

void LocalizedLabelController::SetText(std::string key, const std::vector<std::string>& newParameters)
{
    // Set even for an empty key, so that an empty text given on purpose is not replaced by the
    // authored one.
    hasOwnText = true;
    useNonLocalizedTextInput = false;
    localizedStringKey = std::move(key);
    SetParameters(newParameters);
}

void LocalizedLabelController::SetTextDirectly(std::string rawText, const std::vector<std::string>& newParameters)
{
    hasOwnText = true;
    useNonLocalizedTextInput = true;
    nonLocalizedText = std::move(rawText);
    SetParameters(newParameters);
}

void LocalizedLabelController::SetParameters(const std::vector<std::string>& newParameters)
{
    // The list never shrinks here: giving "x" to a label that has "a", "b", "c" leaves "x", "b",
    // "c".
    parameters.resize(std::max(parameters.size(), newParameters.size()));
    for (std::size_t i = 0; i < newParameters.size(); i++)
        parameters[i] = newParameters[i];
    MarkDirty();
}

void LocalizedLabelController::SetParameter(int index, std::string value)
{
    // Index 0 is the first parameter, and only negative ones are refused.
    if (index < 0)
        return Exceptions::Throw(std::invalid_argument("Index has to be greater than 0"));
    const auto place = static_cast<std::size_t>(index);
    // A gap is filled with empty strings: index 2 on an empty list makes three parameters, the
    // first two empty.
    parameters.resize(std::max(parameters.size(), place + 1));
    parameters[place] = std::move(value);
    MarkDirty();
}

void LocalizedLabelController::SetFont(Engine::Font* value)
{
    // Null becomes the default font before the comparison, so it counts as a choice and
    // TakeAuthored does not take the engine label's font over it.
    Change(initialFont, Engine::Ref<Engine::Font>(value ? value : Utility::FontUtility::DefaultFont()));
}

void LocalizedLabelController::MarkDirty()
{
    isDirty = true;
    UpdateIfDirty();
}

void LocalizedLabelController::UpdateIfDirty()
{
    // A clean label gets an empty Shown and leaves by the same test as one that is off.
    const Shown shown = isDirty ? Target() : Shown();
    if (!shown.text)
        return;
    // Must come before the first write to the shown text, which would overwrite what was authored.
    TakeAuthored(shown);
    if (!RegisterToLanguageChanges())
        return;
    // Cleared before anything below can call back, so a change made during the update marks the
    // label again and is not lost at its end.
    isDirty = false;
    ILocalizationService* service = RunningLocalization();
    // The key is what shows if the guarded call ends without a translation.
    std::string text = localizedStringKey;
    Engine::World::Guard(nullptr, "the localization service", [&] { text = GetTranslatedString(service); });
    // The parameters are already in the text, so the case applies to them as well.
    if (caseFormat != TextCaseFormat::Raw)
        text = Utility::TextUtility::ToCase(text, caseFormat, service ? ActiveCulture() : "");
    *shown.text = WithLinesInOneDirection(std::move(text));
    // Comes after the text is written, because the font may be tested against it.
    Engine::World::Guard(nullptr, "the localization service", [&] { ChooseFont(service, shown); });
    UpdatedInternal();
}

void LocalizedLabelController::TakeAuthored(const Shown& shown)
{
    // Taken only while no font is set. Later the look may hold a replacement, which must not pass
    // for the label's own font.
    if (!initialFont)
        initialFont = shown.look->font ? shown.look->font.Get() : Utility::FontUtility::DefaultFont();
    const bool namesNoText = localizedStringKey.empty() && nonLocalizedText.empty();
    // Happens at the first update at most. A label authored as "Play" with no key keeps "Play" as
    // its raw text, while one with a key loses it to the translation.
    if (!std::exchange(hasOwnText, true) && namesNoText && !shown.text->empty()) {
        useNonLocalizedTextInput = true;
        nonLocalizedText = *shown.text;
    }
}

std::string LocalizedLabelController::GetTranslatedString(const ILocalizationService* service) const
{
    // Raw text needs no service, but a key without one can only show itself.
    if (!useNonLocalizedTextInput && !service)
        return localizedStringKey;
    try {
        // Without parameters a raw text is not formatted, so "{0}" or a doubled brace in it stays
        // as written.
        if (!parameters.empty())
            return useNonLocalizedTextInput ? CompositeFormat(nonLocalizedText, parameters)
                                            : service->GetStringFormat(localizedStringKey, parameters);
    } catch (const FormatException& exception) {
        Log::ErrorFormat("Incorrect parameters count ({0}) in label using translated string key \"{1}\". "
                         "FormatException message: {2}",
            parameters.size(), localizedStringKey, exception.what());
    }
    // Also reached after a format error, so the label then shows the text with its places
    // unfilled.
    return useNonLocalizedTextInput ? nonLocalizedText : service->GetString(localizedStringKey);
}

void LocalizedLabelController::ChooseFont(ILocalizationService* service, const Shown& shown)
{
    if (shown.text->empty() || !initialFont)
        return;
    // A translation is judged by all the texts of the active language, so labels with the same
    // font switch together. Raw text is judged by its own characters, unless the setting asks for
    // the language's font.
    const bool asksLanguage =
        service && service->ActiveLanguage() && (!useNonLocalizedTextInput || useLanguageFontForNonLocalized);
    Engine::Font* font = asksLanguage ? service->ValidateFontForCurrentLanguage(initialFont.Get())
                                      : Utility::FontUtility::ValidateText(*initialFont, *shown.text);
    usingReplacementFont = initialFont != font;
    // A look with no font counts as having the engine's default, so moving from none to that one
    // raises no event.
    const Engine::Font* before = shown.look->font ? shown.look->font.Get() : Engine::Font::Default();
    shown.look->font = font;
    if (font != before)
        FontChanged.Raise();
}

void LocalizedLabelController::Fit(Engine::TextLook& look) const
{
    // Shrinking is on whatever the settings are; only wrapping and the number of lines depend on
    // them.
    look.shrinksToFit = look.keepsWordsWhole = look.breaksEvenly = true;
    look.smallestFontSize = 1;
    look.wraps = wrapMode == WrapMode::Allowed;
    look.mostLines = maxWrapLines;
}

} // namespace Halvern::Localization
