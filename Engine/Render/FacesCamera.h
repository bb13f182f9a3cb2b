#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

// Turns its object every frame so that it stands like the picture: for signs, names and marks.
class FacesCamera final : public Component {
public:
    // After everything that moves a camera.
    static constexpr int CallOrder = 1100;

    void OnWake() override;
    void OnLateUpdate() override;

    // Metres. Nearer than that it shrinks, to nothing at a quarter of the way, so that it never fills the picture.
    float fullSizeFrom = 0;

private:
    Vector3 fullSize;
};

} // namespace Engine
