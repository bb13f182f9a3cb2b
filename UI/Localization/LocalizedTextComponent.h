#pragma once

#include "Engine/Objects/Component.h"
#include "UI/Localization/LanguageFollower.h"
#include "UI/Localization/LocalizedText.h"

namespace Halvern::Localization {

// Holds a text, and hears when that changes, by itself or with the language.
class LocalizedTextComponent : public Engine::Component, public LanguageFollower {
public:
    LocalizedText& Text() { return localizedText; }

    void OnStart() override { Initialize(); }
    void OnDestroyed() override { Deinitialize(); }

protected:
    virtual void TextUpdated() = 0;
    // A class that overrides these calls them too.
    virtual void Initialize();
    virtual void Deinitialize();

private:
    friend void DescribeLocalizedTextComponent(Engine::Types& types);

    void FollowLanguage() final { localizedText.MarkDirty(); }

    LocalizedText localizedText;
    Engine::Subscription textUpdates;
};

} // namespace Halvern::Localization
