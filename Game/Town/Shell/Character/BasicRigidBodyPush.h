#pragma once

#include "Game/Base/Names.h"

// Lets a walking character push what is light enough.
class BasicRigidBodyPush final : public Component {
public:
    void OnControllerHit(const Engine::ControllerHit& hit) override;

    LayerMask pushLayers = LayerMask::Everything();
    bool canPush = true;
    float strength = 1.1f; // Newton seconds at every touch.
};
