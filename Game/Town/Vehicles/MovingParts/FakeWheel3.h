#pragma once

#include "Game/Base/Names.h"

// Turns a wheel by the way that another object has come along its own nose, ahead or back.
class FakeWheel3 final : public Component {
public:
    void OnStart() override;
    void OnUpdate() override;

    Ref<SceneObject> targetObject; // The parent when it is not set.
    Vector3 rotationAxis{1, 0, 0}; // In the wheel's space.
    float wheelRadius = 0.5f;      // Metres.

private:
    Vector3 lastPosition;
};
