#pragma once

#include "Engine/CameraRig/VirtualCamera.h"

namespace Engine {

// Looks over the shoulder of what it follows, the way that one is turned.
class ThirdPersonCamera final : public VirtualCamera {
public:
    Vector3 shoulderOffset; // Turns with the heading only.
    float armLength = 0;    // Up from the shoulder, tilted with the view.
    float distance = 4;     // Back from there.

protected:
    void Place(CameraView& view, Vector3 followed) const override;
};

} // namespace Engine
