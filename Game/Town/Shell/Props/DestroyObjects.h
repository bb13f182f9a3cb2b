#pragma once

#include "Game/Base/Names.h"

// Removes its object after a while; before that it loses its collider and sinks. Both times count from its first
// frame, so whoever makes the object may still set them.
class DestroyObjects final : public Component {
public:
    void OnStart() override;

    float destroyTime = 10; // Seconds.
    float disableColliderTime = 8;

private:
    void DisableCollider();
};
