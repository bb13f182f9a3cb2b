#pragma once

#include "Game/Base/Names.h"

// A trigger in which the hint arrow would be in the way.
class HideIndicatorZone final : public Component {
public:
    static bool& IsInHideZone();

    void OnEnabled() override { IsInHideZone() = false; }
    void OnDisabled() override { IsInHideZone() = false; }
    // Who boards a machine in the zone never leaves it on foot.
    void OnPhysicsStep() override { IsInHideZone() = false; }
    void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
    void OnTriggerStay(Collider& other) override;

    LayerMask triggerLayer;
};
