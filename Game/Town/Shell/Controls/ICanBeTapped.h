#pragma once

#include "Game/Base/Names.h"

// A component whose colliders lie on the layer Vehicles: a tap on one of them clicks it.
class ICanBeTapped {
public:
    virtual ~ICanBeTapped() = default;
    virtual void OnClick() = 0;
};
