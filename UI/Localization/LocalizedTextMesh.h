#pragma once

#include "Engine/Canvas/WorldLabel.h"
#include "UI/Localization/LocalizedLabelController.h"

namespace Halvern::Localization {

// Gives the WorldLabel on its object the text of a key, fitted into a box.
class LocalizedTextMesh : public Engine::Component, public LocalizedLabelController {
public:
    // In metres, before the object's scale. Without both the text keeps its size.
    float MaxWidth() const { return maximumWidth; }
    void SetMaxWidth(float value) { Change(maximumWidth, value); }
    float MaxHeight() const { return maximumHeight; }
    void SetMaxHeight(float value) { Change(maximumHeight, value); }

    void OnEnabled() override;
    void OnDestroyed() override { UnregisterFromLanguageChanges(); }

protected:
    void UpdatedInternal() override;

private:
    friend void DescribeLocalizedTextMesh(Engine::Types& types);

    Shown Target() final;

    float maximumWidth = 0;
    float maximumHeight = 0;
    Engine::Ref<Engine::WorldLabel> textMesh;
};

} // namespace Halvern::Localization
