#pragma once

#include "Game/Base/Names.h"

#include <vector>

class SpawnNPC;

// What may be set from afar about the crowd.
class RemoteParametersController final : public Component {
public:
    static int& PedestriansDensity(); // People that each of their spawners keeps on the streets.
    static int& VehiclesDensity();    // The road traffic has a number of its own.

    void OnStart() override;

    // Running state.
    std::vector<Ref<SpawnNPC>> pedestrians; // All that there were at its start.
};
