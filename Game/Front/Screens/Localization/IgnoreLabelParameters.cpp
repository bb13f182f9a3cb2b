/*
 * Empties a label's parameters or restores them as the active language changes. Waking stores the
 * label's own parameters, then waits for the core services or uses them at once if they are ready.
 * From then on each change of language goes through Apply.
 */
#include "Game/Front/Screens/Localization/IgnoreLabelParameters.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Types/Types.h"
#include "UI/Controls/Label.h"

#include <algorithm>

using Halvern::Localization::ILanguage;

namespace Utils::Localizations {

void IgnoreLabelParameters::OnWake()
{
    const auto* label = Object().GetComponent<Halvern::UI::Label>();
    if (!label)
        return Log::Error("IgnoreLabelParameters on \"" + Object().Path() + "\" has no label beside it.");
    // Must be read before the first Apply, which may empty them.
    defaultParameters = label->Parameters();
    // Listening alone would miss an initialization that is already over, hence the check after it.
    Listen(Core::InitializationSucceeded(), [this] { FollowService(); });
    if (Core::IsInitialized())
        FollowService();
}

void IgnoreLabelParameters::FollowService()
{
    auto* service = Core::Localization();
    if (!service || !service->ActiveLanguage())
        return;
    languageChanged =
        service->LanguageChanged().Subscribe([this](const ILanguage& language) { Apply(language.Name()); });
    // The subscription tells only of later changes, so the present language is applied here.
    Apply(service->ActiveLanguage()->Name());
}

void IgnoreLabelParameters::Apply(const std::string& language)
{
    // Names must match exactly, and an empty list leaves the parameters in place in every
    // language.
    const bool ignores = std::ranges::find(ignoreLanguages, language) != ignoreLanguages.end();
    Object().GetComponent<Halvern::UI::Label>()->ReplaceParameters(
        ignores ? std::vector<std::string>() : defaultParameters);
}

} // namespace Utils::Localizations

void DescribeIgnoreLabelParameters(Engine::Types& types)
{
    using Utils::Localizations::IgnoreLabelParameters;
    types.Add<IgnoreLabelParameters>("Utils.Localizations.IgnoreLabelParameters")
        .Base<Component>()
        .Field("ignoreLanguages", &IgnoreLabelParameters::ignoreLanguages);
}
