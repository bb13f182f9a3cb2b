/*
 * Sets only the position, so the rotation stays that of the object unless lookAt turns it.
 */
#include "Engine/CameraRig/OffsetCamera.h"

#include "Engine/Types/Types.h"

namespace Engine {

void OffsetCamera::Place(CameraView& view, Vector3 followed, bool)
{
    // At heading 90 and angle 0 the default offset (0, 2, -6) becomes (-6, 2, 0).
    const float heading = turnsWithTarget ? follow->EulerAngles().y : 0;
    view.position = followed + Quaternion::Euler(0, heading + angle, 0) * offset;
}

void DescribeOffsetCamera(Types& types)
{
    types.Add<OffsetCamera>("OffsetCamera")
        .Base<VirtualCamera>()
        .Field("offset", &OffsetCamera::offset)
        .Field("angle", &OffsetCamera::angle)
        .Field("turnsWithTarget", &OffsetCamera::turnsWithTarget);
}

} // namespace Engine
