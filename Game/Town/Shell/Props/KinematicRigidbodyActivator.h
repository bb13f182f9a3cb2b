#pragma once

#include "Game/Base/Names.h"

// Frees the parts that it falls into.
class KinematicRigidbodyActivator final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
};
