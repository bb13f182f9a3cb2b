#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

// Where the prompt is that tells what can be done here.
class UIInteraction final : public Component {
public:
    Ref<SceneObject> _content;
    Ref<Engine::Label> _interactionText;
};
