/*
 * Keeps the seat, the camera settings and the occupied flag of one vehicle; the pedal queries
 * answer false until DriverEnter sets the flag.
 */
#pragma once

#include "Game/Shell/Cameras/CameraParameters.h"

class PlayerInteraction;

// The seat of a job vehicle.
class VehicleDriver final : public Component {
public:
    void DriverEnter(PlayerInteraction& driver);
    void DriverExit(PlayerInteraction& driver);
    bool isPlayerInside() const { return isDriverInside; }
    bool IsThrottle() const;
    bool IsBraking() const;

    Ref<SceneObject> driverSeat;
    CameraParameters cameraParameters;

    // Running state.
    bool isDriverInside = false;
};
