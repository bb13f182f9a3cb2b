#pragma once

#include "Game/Base/Names.h"

// Shrinks, or grows, as the player comes near.
class ScaleOnProximity final : public Component {
public:
    void OnStart() override { originalScale = Object().LocalScale(); }
    void OnUpdate() override;

    float triggerDistance = 20; // Metres; from here on.
    float targetScale = 0.5f;   // A multiple, reached where the player stands.

private:
    Vector3 originalScale;
};
