/*
 * Looks up translations and falls back to words that can be shown. The other functions all go
 * through the first GetLocalize, which alone decides when a text counts as missing;
 * GetStringFormat then fills in values, and the random ones take their pair from ShareKeys.
 */
#include "Game/Base/LocalizeString.h"

#include "Core/Services/Core.h"
#include "Core/Text/LocalizedText.h"
#include "Game/Base/Names.h"
#include "Game/Base/ShareKeys.h"
#include "UI/Localization/CompositeFormat.h"

#include <algorithm>

namespace Utils::Localizations::LocalizeString {

std::string GetLocalize(const std::string& key, const std::string& defaultString)
{
    // Before the services run, the key stands for the text, and the next line turns that into the
    // default.
    const std::string text = Core::IsInitialized() ? Halvern::LocalizedText(key) : key;
    return text.empty() || text == key ? defaultString : text;
}

std::string GetLocalize(const KeyWithDefault& text)
{
    return GetLocalize(text.key, text.defaultString);
}

std::string GetLocalizeOrReplaceKey(const std::string& key)
{
    std::string words = key;
    // "play_now" falls back to "play now"; the lookup itself still uses the untouched key.
    std::ranges::replace(words, '_', ' ');
    return GetLocalize(key, words);
}

std::string GetStringFormat(
    const std::string& key, const std::string& defaultString, const std::vector<std::string>& values)
{
    // The translation is tried first, then the default. Where the translation is missing both are
    // the same, so a broken default is logged twice.
    for (const std::string& text : {GetLocalize(key, defaultString), defaultString}) {
        try {
            return Halvern::Localization::CompositeFormat(text, values);
        } catch (const Halvern::Localization::FormatException& problem) {
            Log::Error("The text \"" + key + "\" cannot take its values: " + problem.what());
        }
    }
    return defaultString;
}

std::string GetRandomShareTitle()
{
    return GetLocalize(ShareKeys::GetRandomShareTitle());
}

std::string GetRandomShareText()
{
    return GetLocalize(ShareKeys::GetRandomShareKey());
}

std::string GetRandomNotificationMessage()
{
    return GetLocalize(ShareKeys::GetRandomNotificationMessage());
}

} // namespace Utils::Localizations::LocalizeString
