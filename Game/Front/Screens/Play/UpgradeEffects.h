#pragma once

#include "Game/Base/Names.h"

// Plays the effect on its object whenever any upgrade rises.
class UpgradeEffects final : public Component {
public:
    void OnWake() override;
};
