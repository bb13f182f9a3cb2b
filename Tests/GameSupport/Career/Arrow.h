#pragma once

#include "Game/Base/Names.h"

#include <optional>

class VehicleDriver;

// Reads the hint arrow: of all that a job can lead to, which does it point at?
class Arrow {
public:
    struct Goal {
        Vector3 place;
        Ref<VehicleDriver> machine; // When it asks him to board one.
    };

    // None while it is hidden, or points at nothing. Through a zone that hides it he keeps his course.
    std::optional<Goal> Read();

private:
    Vector3 direction;
    std::optional<Goal> goal;
};
