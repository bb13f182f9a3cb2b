#pragma once

#include "Game/Base/Names.h"

// How the vehicle camera chases a job vehicle.
struct CameraParameters {
    Ref<RigidBody> vehicleRigidbody;
    Ref<SceneObject> cameraFollowTarget;
    float distance = 8; // Metres behind the target.
    float height = 6;   // Metres above it.
};
