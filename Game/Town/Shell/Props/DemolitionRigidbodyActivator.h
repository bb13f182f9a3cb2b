#pragma once

#include "Game/Base/Names.h"

// Knocks loose the fixed props that its object touches.
class DemolitionRigidbodyActivator final : public Component {
public:
    void OnContactBegin(const Contact& contact) override;
    void OnTriggerEnter(Collider& other) override;
};
