#pragma once

#include "Game/Base/Names.h"

// Turns its front to the active camera.
class LookAt final : public Component {
public:
    // After everything that moves a camera.
    static constexpr int CallOrder = 1100;

    void OnLateUpdate() override;
};
