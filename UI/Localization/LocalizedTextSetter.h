#pragma once

#include "Engine/Objects/SceneEvent.h"
#include "UI/Localization/LocalizedTextComponent.h"

namespace Halvern::Localization {

// Hands its text to whatever a scene wires to it.
class LocalizedTextSetter final : public LocalizedTextComponent {
public:
    Engine::SceneEvent<std::string> textChanged;
    std::string localizedStringKey; // Becomes the text's key, unless that has one.

private:
    void Initialize() override;
    void TextUpdated() override { textChanged.Raise(Text().Value()); }
};

} // namespace Halvern::Localization
