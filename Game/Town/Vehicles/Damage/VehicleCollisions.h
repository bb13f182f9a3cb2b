#pragma once

#include "Game/Base/Names.h"

// Knocks over every bot that its object touches, however gently: only for vehicles that are being driven.
class VehicleCollisions final : public Component {
public:
    void OnContactBegin(const Contact& contact) override;
};
