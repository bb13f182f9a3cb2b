#pragma once

#include "Game/Names.h"

// Frees the parts that it falls into.
class KinematicRigidbodyActivator final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
};
