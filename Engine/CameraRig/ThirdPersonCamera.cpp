#include "Engine/CameraRig/ThirdPersonCamera.h"

#include "Engine/Types/Types.h"

namespace Engine {

void ThirdPersonCamera::Place(CameraView& view, Vector3 followed) const
{
    view.rotation = follow->Rotation();
    const Quaternion heading = Quaternion::Euler(0, view.rotation.EulerAngles().y, 0);
    view.position = followed + heading * shoulderOffset + view.rotation * Vector3(0, armLength, -distance);
}

void DescribeThirdPersonCamera(Types& types)
{
    types.Add<ThirdPersonCamera>("ThirdPersonCamera")
        .Base<VirtualCamera>()
        .Field("shoulderOffset", &ThirdPersonCamera::shoulderOffset)
        .Field("armLength", &ThirdPersonCamera::armLength)
        .Field("distance", &ThirdPersonCamera::distance);
}

} // namespace Engine
