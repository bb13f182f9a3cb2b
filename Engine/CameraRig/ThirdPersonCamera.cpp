#include "Engine/CameraRig/ThirdPersonCamera.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr float Clearance = 0.2f; // Metres between a wall and the camera.
constexpr float FallBackSeconds = 0.6f;

} // namespace

void ThirdPersonCamera::Place(CameraView& view, Vector3 followed, bool isFresh)
{
    view.rotation = follow->Rotation() * Quaternion::Euler(tilt, 0, 0);
    const Quaternion heading = Quaternion::Euler(0, view.rotation.EulerAngles().y, 0);
    const Vector3 wanted = followed + heading * shoulderOffset + view.rotation * Vector3(0, armLength, -distance);
    const float falling = isFresh ? 0 : blocked * std::exp(-3 * Clock::FrameTime() / FallBackSeconds);
    blocked = std::max(BlockedPart(followed, wanted - followed), falling);
    view.position = Lerp(wanted, followed, blocked);
}

float ThirdPersonCamera::BlockedPart(Vector3 from, Vector3 way) const
{
    const float length = way.Length();
    if (obstacles == LayerMask() || length == 0)
        return 0;
    const auto hit = Physics::Raycast(from, way / length, length + Clearance, obstacles, Triggers::Ignore);
    if (!hit)
        return 0;
    // The clearance counts straight from the surface, however flat the view meets it.
    const float slant = std::max(-Dot(way / length, hit->normal), 0.2f);
    return Clamp01(1 - (hit->distance - Clearance / slant) / length);
}

void DescribeThirdPersonCamera(Types& types)
{
    types.Add<ThirdPersonCamera>("ThirdPersonCamera")
        .Base<VirtualCamera>()
        .Field("shoulderOffset", &ThirdPersonCamera::shoulderOffset)
        .Field("armLength", &ThirdPersonCamera::armLength)
        .Field("distance", &ThirdPersonCamera::distance)
        .Field("tilt", &ThirdPersonCamera::tilt)
        .Field("obstacles", &ThirdPersonCamera::obstacles);
}

} // namespace Engine
