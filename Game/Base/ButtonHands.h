#pragma once

#include "Engine/Objects/World.h"
#include "Game/Base/Economy/StoredValue.h"

// Hands that point at buttons of the play screen. Triggers and tutorials wish for them, and the screen shows them.
struct ButtonHands {
    static ButtonHands& Current() { return Engine::World::Current().Room<ButtonHands>(); }
    // Stored: he knows that button.
    static StoredFlag GetOutHasServed() { return {"GameplayWindow_TutorialHandMovingOutVehicleButtonShowed"}; }

    bool getOut = false;
    bool handcuff = false;
};
