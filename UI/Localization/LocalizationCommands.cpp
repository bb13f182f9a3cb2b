/*
 * Offers the change of the active language as a described operation that takes the language from a
 * LanguageParam. LocaleCommands offers the same under another name, with a warning before it
 * passes the call on.
 */
#include "UI/Localization/LocalizationCommands.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"
#include "UI/Localization/LanguageFollower.h"

namespace Halvern::Localization {

void DescribeLocalizationCommands(Engine::Types& types)
{
    types.Add<LanguageParam>("Halvern.Localization.LanguageParam")
        .Base<Events::EventParameterComponent>()
        .Field("language", &LanguageParam::language);
    types.Add<LocalizationCommands>("Halvern.Localization.LocalizationCommands")
        .Operation("SetActiveLanguage", &LocalizationCommands::SetActiveLanguage);
    types.Add<LocaleCommands>("Halvern.Localization.LocaleCommands")
        .Operation("SetActiveLanguage", &LocaleCommands::SetActiveLanguage);
}

void LocalizationCommands::SetActiveLanguage(const LanguageParam* parameter)
{
    if (!parameter)
        return Log::Error("Event definition error. Event cannot be initialized");
    // Without a running service the call does nothing and logs nothing, and the wanted language is
    // not kept for later.
    if (ILocalizationService* service = RunningLocalization())
        service->SetActiveLanguage(parameter->language);
}

void LocaleCommands::SetActiveLanguage(const LanguageParam* parameter)
{
    Log::Warning("LocaleCommands is obsolete and will be removed in the future. Use LocalizationCommands instead.");
    // The class name in front is needed: without it this function would call itself.
    LocalizationCommands::SetActiveLanguage(parameter);
}

} // namespace Halvern::Localization
