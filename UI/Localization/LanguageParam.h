#pragma once

#include "Core/Application/EventParameterComponent.h"

#include <string>

namespace Halvern::Localization {

// The argument of LocalizationCommands::SetActiveLanguage.
class LanguageParam final : public Events::EventParameterComponent {
public:
    std::string language;
};

} // namespace Halvern::Localization
