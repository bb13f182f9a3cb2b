#pragma once

#include "Game/Base/Names.h"

#include <string>

// Puts its object, with the colliders on it, on the layer of this name.
class SetLayer final : public Component {
public:
    void OnStart() override;

    std::string layerName = "Default";
};
