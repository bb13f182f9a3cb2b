#pragma once

#include "Game/Town/Vehicles/Machines/VehicleController.h"

#include <optional>
#include <vector>

// Remembers where a vehicle has driven that its driver cannot leave, for when it can go neither ahead nor back: astride
// a rock, on its side, or wedged between trees.
class WayBack {
public:
    struct Place {
        Vector3 position;
        Quaternion rotation;
    };

    WayBack() = default;
    explicit WayBack(Place home)
        : places{home}
    {
    }

    // Once a frame while it is driven. When it is stuck, the latest place from which it could drive on.
    std::optional<Place> Follow(const SceneObject& machine, const VehicleController::Inputs& input);

private:
    std::vector<Place> places; // Home first, the latest last.
    Place tried;               // Since it was here it has gone nowhere.
    float secondsAhead = 0;    // That it has tried to.
    float secondsBack = 0;
};
