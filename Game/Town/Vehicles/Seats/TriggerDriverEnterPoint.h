#pragma once

#include "Game/Base/Names.h"

class ButtonVehicle;
class PlayerInteraction;

// A trigger in which the player is offered a job vehicle. It does not ask whether he owns it: those for sale have pads.
class TriggerDriverEnterPoint final : public Component {
public:
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    LayerMask driverLayerMask = LayerMask::Everything();
    Ref<ButtonVehicle> buttonVehicle;

private:
    PlayerInteraction* FindDriver(const Collider& other) const;
};
