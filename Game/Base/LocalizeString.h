#pragma once

#include "Game/Base/LocalizeKeys.h"

#include <string>
#include <vector>

// Translations for code. The default stands in while the services do not run and where the text is missing, so that no
// message shows a raw key.
namespace Utils::Localizations::LocalizeString {

std::string GetLocalize(const std::string& key, const std::string& defaultString = {});
std::string GetLocalize(const KeyWithDefault& text);
// The default is the key with blanks for its underscores.
std::string GetLocalizeOrReplaceKey(const std::string& key);
// With the values in the places {0}, {1} ... A translation with a broken place is logged and counts as missing; such a
// default comes back as it is.
std::string GetStringFormat(
    const std::string& key, const std::string& defaultString, const std::vector<std::string>& values);

std::string GetRandomShareTitle();
std::string GetRandomShareText();
std::string GetRandomNotificationMessage();

} // namespace Utils::Localizations::LocalizeString
