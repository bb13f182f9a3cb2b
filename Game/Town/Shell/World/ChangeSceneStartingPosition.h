#pragma once

#include "Game/Base/Names.h"

class VehicleDriver;

// Where the player stands after a change of worlds. The marker whose index was asked for counts; index -1 is the place
// for all who ask for none, or for one that is not there.
class ChangeSceneStartingPosition final : public Component {
public:
    // The job vehicle that travels with him, between the worlds.
    static inline Ref<VehicleDriver> vehicleToMove;

    static int& CurrentSceneStartingPositionIndex();

    void OnStart() override;

    int startingPositionIndex = -1;
};
