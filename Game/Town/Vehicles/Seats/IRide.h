#pragma once

#include "Game/Base/Names.h"

class PlayerInteraction;

// A vehicle as those know it who sit in it: an arcade car, or a job vehicle.
class IRide {
public:
    virtual ~IRide() = default;
    virtual SceneObject& Body() const = 0;
    // Where one who leaves at once stands from then on.
    virtual Vector3 PlaceToStepOut(const PlayerInteraction& occupant) const = 0;
    // Frees his seat, whatever he is doing on it. He has left it already: see PlayerInteraction::InstantExitVehicle.
    virtual void Release(PlayerInteraction& occupant) = 0;
    // What the hint arrow floats over; may be none.
    virtual SceneObject* HintAnchor() const = 0;
};
