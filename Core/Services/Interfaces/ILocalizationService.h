#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Localization {

// The texts of the chosen language.
class ILocalizationService : public IAsyncCoreService { };

} // namespace Halvern::Localization
