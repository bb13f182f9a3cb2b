/*
 * Ties a text to the life of its component: while it runs, a newly resolved value reaches
 * TextUpdated, and a new language marks the text dirty.
 */
#include "UI/Localization/LocalizedTextComponent.h"

#include "Engine/Types/Types.h"

namespace Halvern::Localization {

void DescribeLocalizedTextComponent(Engine::Types& types)
{
    types.Add<LocalizedTextComponent>("Halvern.Localization.LocalizedTextComponent")
        .Base<Engine::Component>()
        .Field("localizedText", &LocalizedTextComponent::localizedText);
}

void LocalizedTextComponent::Initialize()
{
    // Listening starts first, so that a change set off by FollowLanguage below is already heard.
    textUpdates = localizedText.ValueUpdated.Subscribe([this] { TextUpdated(); });
    if (RegisterToLanguageChanges())
        FollowLanguage();
}

void LocalizedTextComponent::Deinitialize()
{
    UnregisterFromLanguageChanges();
    textUpdates.End();
}

} // namespace Halvern::Localization
