#pragma once

#include "Game/Names.h"

// What a character does with vehicles and handcuffs.
class PlayerInteraction final : public Component {
public:
    SceneEvent<> HandcuffedEvent;
    SceneEvent<> OnPlayerImmobilized; // By handcuffs or by death.

    bool inVehicle = false;
    bool isPuttingHandcuff = false;
    bool isHandcuffed = false; // For good.
};
