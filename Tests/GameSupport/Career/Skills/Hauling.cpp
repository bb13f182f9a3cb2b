/*
 * Drives the loaded or empty machine to the goal, with a pause whenever its load changes.
 */
#include "Career/Skills/Hauling.h"

#include "Career/Me.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

void Hauling::Work(Vector3 goal)
{
    if (!Me::Machine() || !Me::Machine()->transportingVehicleController)
        return;
    constexpr double patience = 1;
    const float now = Me::Machine()->transportingVehicleController->cargoLoadedSize;
    // Each change starts the second anew, so he leaves only once the load has stayed the same that
    // long.
    if (std::exchange(load, now) != now)
        standsUntil = Clock::Time() + patience;
    if (Clock::Time() < standsUntil)
        pilot.Stop();
    else
        pilot.GoTo(goal, 2, Distance(goal, Site().Position()) < 1 ? &Site() : nullptr);
}
