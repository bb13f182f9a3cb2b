#pragma once

#include "Game/Base/Names.h"

// A trigger volume that raises its events whenever something of its layers enters or leaves.
class TriggerEvent final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    SceneEvent<> EnterEvent;
    SceneEvent<> EnterEventWithDelay; // Also when the trigger was switched off meanwhile.
    SceneEvent<> ExitEvent;
    float eventDelay = 1; // Seconds.
    LayerMask layerMask = LayerMask::Everything();
    bool checkIfPlayerInVehicle = false; // Only an arcade car with the player inside enters; anything leaves.

private:
    void RaiseDelayed() { EnterEventWithDelay.Raise(); }
};
