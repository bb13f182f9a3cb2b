#pragma once

#include "Game/Base/Names.h"

// Lets a sample change between the game's way to walk and look, and the kit's.
class ControllerSwitch final : public Component {
public:
    void Flip();

    Ref<SceneObject> freeLookCamera; // Switched off at first.
};
