#pragma once

#include "Game/Base/LocalizeKeys.h"

// Texts for sharing the game and for notifications, each drawn by chance.
namespace Utils::Localizations::ShareKeys {

KeyWithDefault GetRandomShareTitle();
KeyWithDefault GetRandomShareKey();
KeyWithDefault GetRandomNotificationMessage();

} // namespace Utils::Localizations::ShareKeys
