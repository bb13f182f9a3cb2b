/*
 * Moves a key from the older localizedStringKey field into the text before the base class starts
 * to listen to it.
 */
#include "UI/Localization/LocalizedTextSetter.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

namespace Halvern::Localization {

void DescribeLocalizedTextSetter(Engine::Types& types)
{
    types.Add<LocalizedTextSetter>("Halvern.Localization.Internal.LocalizedTextSetter")
        .Base<LocalizedTextComponent>()
        .FormerlyKnownAs("Halvern.Localization.Internal.LocaleTextSetter")
        .Field("textChanged", &LocalizedTextSetter::textChanged)
        .Field("localizedStringKey", &LocalizedTextSetter::localizedStringKey);
}

void LocalizedTextSetter::Initialize()
{
    if (!localizedStringKey.empty()) {
        const LocalizedEntry& entry = Text().Entry();
        // Only a text with neither key nor raw string takes the old key; otherwise the text wins
        // and the old key is just logged. The exchange empties the field, so a second start does
        // not move it again.
        if (entry.localizedStringKey.empty() && entry.rawString.empty())
            Text() = LocalizedText(std::exchange(localizedStringKey, {}));
        else
            Log::ErrorFormat("LocalizedTextSetter contains legacy localization key ({0}), but it cannot be restored to "
                             "already filled localizedText ({1}).",
                localizedStringKey, entry.localizedStringKey);
    }
    LocalizedTextComponent::Initialize();
}

} // namespace Halvern::Localization
