#pragma once

#include "Game/Base/Names.h"

// Who may drive a car, as its seats decide.
class Vehicle : public Component {
public:
    bool canDrive = false; // The player.
    bool isControlledByCarAi = false;
};
