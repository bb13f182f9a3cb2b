/*
 * Registers the chase settings under the name VehicleDriver.CameraParameters, which differs from
 * the C++ name and does not follow when that is changed.
 */
#include "Game/Town/Shell/Cameras/CameraParameters.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void DescribeCameraParameters(Engine::Types& types)
{
    types.Add<CameraParameters>("VehicleDriver.CameraParameters")
        .Field("vehicleRigidbody", &CameraParameters::vehicleRigidbody)
        .Field("cameraFollowTarget", &CameraParameters::cameraFollowTarget)
        .Field("distance", &CameraParameters::distance)
        .Field("height", &CameraParameters::height);
}
