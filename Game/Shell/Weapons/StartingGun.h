#pragma once

#include "Game/Names.h"

#include <string>

// Gives the player a gun as long as he has never chosen one.
class StartingGun final : public Component {
public:
    void OnWake() override;

    std::string gunName;
};
