#pragma once

#include "Game/Base/Names.h"

// Takes over the target's place along some axes of the world only.
class OffsetPositionController final : public Component {
public:
    static constexpr int CallOrder = 110; // After those who move the target.

    void OnLateUpdate() override;

    Ref<SceneObject> targetTransform;
    bool followX = true;
    bool followY = false;
    bool followZ = true;
};
