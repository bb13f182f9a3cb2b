#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Objects/SceneObject.h"

namespace Engine {

// Brings a hand to what it should hold, by bending the arm above it, after the animation and before every other late
// update.
class AimRig final : public Component {
public:
    static constexpr int CallOrder = -1000;

    float weight = 1; // 0: the arm stays as it is animated.
    Ref<SceneObject> hand;
    Ref<SceneObject> target; // The hand takes over its place and its rotation.

    void OnLateUpdate() override;
};

} // namespace Engine
