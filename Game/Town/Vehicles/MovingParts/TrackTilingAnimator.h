#pragma once

#include "Game/Base/Names.h"

#include <string>

// Runs the picture of a track with the speed of its vehicle, on the renderer beside it.
class TrackTilingAnimator final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Ref<RigidBody> vehicleRigidbody; // The nearest one above when it is not set.
    float scrollMultiplier = 0.1f;   // Copies of the picture for a metre.
    bool invertDirection = false;
    std::string texturePropertyName = "_MainTex";
    int usedMaterialIndex = 0;

private:
    Ref<Renderer> renderer;
    float currentYOffset = 0;
};
