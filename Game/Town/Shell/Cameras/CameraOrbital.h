#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class OffsetCamera;
}

// Circles a virtual camera round what it follows.
class CameraOrbital final : public Component {
public:
    void OnUpdate() override;

    Ref<Engine::OffsetCamera> vcam;
};
