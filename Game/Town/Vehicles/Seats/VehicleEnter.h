#pragma once

#include "Game/Base/Names.h"

class VehicleSync;

// The trigger around a car in which the player is offered the driver's seat.
class VehicleEnter final : public Component {
public:
    bool CanPlayerEnter() const;

    void OnStart() override;

    Ref<VehicleSync> vehicleSync;
};
