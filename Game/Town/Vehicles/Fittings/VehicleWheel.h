#pragma once

#include "Game/Base/Names.h"

// A wheel with a collider that lets the player through for good once he has touched it.
class VehicleWheel final : public Component {
public:
    void OnContactStay(const Contact& contact) override;
};
