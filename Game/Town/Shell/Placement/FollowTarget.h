#pragma once

#include "Game/Base/Names.h"

// Stands at the target's place and turns with it, after everything has moved.
class FollowTarget final : public Component {
public:
    static constexpr int CallOrder = 110; // After those who move the target.

    void OnLateUpdate() override;

    Ref<SceneObject> target;
};
