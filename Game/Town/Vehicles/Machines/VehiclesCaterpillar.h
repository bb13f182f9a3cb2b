#pragma once

#include "Game/Base/Names.h"

class VehicleDriver;

// Plays the clips of both tracks at the speed of the VehicleDriver beside it, while somebody drives.
class VehiclesCaterpillar final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Ref<ClipPlayer> caterpillar1Animation;
    Ref<ClipPlayer> caterpillar2Animation;

private:
    Ref<VehicleDriver> vehicleDriver;
};
