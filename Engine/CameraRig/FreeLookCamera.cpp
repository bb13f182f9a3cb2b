/*
 * Places the camera on a sphere round the followed point, stepping back along its own line of
 * sight so that the point stays in the centre.
 */
#include "Engine/CameraRig/FreeLookCamera.h"

#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

namespace Engine {

void FreeLookCamera::Place(CameraView& view, Vector3 followed, bool)
{
    // With the defaults the pitch is 30 degrees, which at distance 4 puts it 2 above the point.
    view.rotation = Quaternion::Euler(Lerp(lowest, highest, vertical), horizontal, 0);
    view.position = followed - view.rotation * Vector3::Forward() * distance;
}

void DescribeFreeLookCamera(Types& types)
{
    types.Add<FreeLookCamera>("FreeLookCamera")
        .Base<VirtualCamera>()
        .Field("horizontal", &FreeLookCamera::horizontal)
        .Field("vertical", &FreeLookCamera::vertical)
        .Field("lowest", &FreeLookCamera::lowest)
        .Field("highest", &FreeLookCamera::highest)
        .Field("distance", &FreeLookCamera::distance);
}

} // namespace Engine
