#pragma once

#include "Game/Base/Names.h"

#include <string>

class VehicleDriver;

// The way into another world, once: for the player on foot, or with the job vehicle that he drives. A car stays behind.
// While a mission's end is yet to be told and paid, he waits in it.
class TriggerChangeScene final : public Component {
public:
    void OnStart() override;
    void OnTriggerEnter(Collider& other) override { LetThrough(other); }
    void OnTriggerStay(Collider& other) override { LetThrough(other); }

    std::string sceneName;
    LayerMask triggerLayer;
    int newSceneStartingPositionIndex = -1; // Of a ChangeSceneStartingPosition there; -1 leaves the choice as it is.

private:
    void EndChange();
    void LetThrough(const Collider& other);
    Routine Change(Ref<VehicleDriver> vehicle);

    bool triggered = false;
};
