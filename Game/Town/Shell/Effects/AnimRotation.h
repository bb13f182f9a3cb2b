#pragma once

#include "Game/Base/Names.h"

// Keeps its object turning.
class AnimRotation final : public Component {
public:
    void OnUpdate() override;

    Vector3 rotateSpeed; // Degrees about each of its own axes in a sixtieth of a second.
};
