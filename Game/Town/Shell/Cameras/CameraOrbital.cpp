/*
 * Adds 50 degrees a second to the angle of vcam, a full circle in 7.2 seconds; without vcam
 * nothing happens.
 */
#include "Game/Town/Shell/Cameras/CameraOrbital.h"

#include "Engine/CameraRig/OffsetCamera.h"
#include "Engine/Types/Types.h"

void CameraOrbital::OnUpdate()
{
    constexpr float degreesPerSecond = 50;
    if (vcam)
        vcam->angle += degreesPerSecond * Clock::FrameTime();
}

void DescribeCameraOrbital(Engine::Types& types)
{
    types.Add<CameraOrbital>("CameraOrbital").Base<Component>().Field("vcam", &CameraOrbital::vcam);
}
