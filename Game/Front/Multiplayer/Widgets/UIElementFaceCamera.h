#pragma once

#include "Game/Base/Names.h"

// Keeps something in the world parallel to the picture.
class UIElementFaceCamera final : public Component {
public:
    Ref<SceneObject> uiElement;

    void OnUpdate() override;
};
