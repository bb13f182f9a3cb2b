#pragma once

#include "Engine/CameraRig/VirtualCamera.h"

namespace Engine {

// Circles round what it follows on two axes that a player turns, and looks at it.
class FreeLookCamera final : public VirtualCamera {
public:
    float horizontal = 0;  // Degrees of the compass.
    float vertical = 0.5f; // From 0, lowest, to 1, highest.
    float lowest = -10;    // Degrees above the followed point.
    float highest = 70;
    float distance = 4;

protected:
    void Place(CameraView& view, Vector3 followed, bool isFresh) override;
};

} // namespace Engine
