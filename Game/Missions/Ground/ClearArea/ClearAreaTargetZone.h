#pragma once

#include "Game/Base/Names.h"

// The trigger into which the parts are pushed, below their ClearAreaController.
class ClearAreaTargetZone final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;

    LayerMask triggerLayer;

    Event<SceneObject&> onPartArrived; // Before the controller hears of it.
};
