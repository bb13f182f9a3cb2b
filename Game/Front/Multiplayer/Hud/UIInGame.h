#pragma once

#include "Game/Base/Names.h"

// Where the things are that the kit shows over the running game.
class UIInGame final : public Component {
public:
    Ref<SceneObject> _content;
};
