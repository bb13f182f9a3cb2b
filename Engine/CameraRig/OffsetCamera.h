#pragma once

#include "Engine/CameraRig/VirtualCamera.h"

namespace Engine {

// Keeps an offset from what it follows, and can circle round it.
class OffsetCamera final : public VirtualCamera {
public:
    Vector3 offset{0, 2, -6};
    float angle = 0; // Degrees round the upright axis, clockwise from above.
    bool turnsWithTarget = true;

protected:
    void Place(CameraView& view, Vector3 followed, bool isFresh) override;
};

} // namespace Engine
