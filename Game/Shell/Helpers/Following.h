#pragma once

#include "Game/Names.h"

namespace Engine {
class OffsetCamera;
}

// Components that keep their object with another one. They follow after everything has moved.

// Stands at the target's place and turns with it.
class FollowTarget final : public Component {
public:
    static constexpr int CallOrder = 110;

    void OnLateUpdate() override;

    Ref<SceneObject> target;
};

// Takes over the target's place along some axes of the world only.
class OffsetPositionController final : public Component {
public:
    static constexpr int CallOrder = 110;

    void OnLateUpdate() override;

    Ref<SceneObject> targetTransform;
    bool followX = true;
    bool followY = false;
    bool followZ = true;
};

// Turns its front to the active camera.
class LookAt final : public Component {
public:
    // After everything that moves a camera.
    static constexpr int CallOrder = 1100;

    void OnLateUpdate() override;
};

// Circles a virtual camera round what it follows.
class CameraOrbital final : public Component {
public:
    void OnUpdate() override;

    Ref<Engine::OffsetCamera> vcam;
};
