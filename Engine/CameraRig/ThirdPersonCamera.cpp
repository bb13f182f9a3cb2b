#include "Engine/CameraRig/ThirdPersonCamera.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

constexpr float Clearance = 0.2f; // Metres between a wall and the camera.
constexpr float Headroom = 0.5f;  // Metres between a roof and the camera.
constexpr float DrivesPast = 1;   // Metres a second. It is gone before the camera is back.
constexpr float FallBackSeconds = 0.6f;
constexpr float Foresight = 0.3f; // Seconds in which it comes forwards before a turn or a run meets something.

// The part of a way that is not free.
float BlockedPart(Vector3 from, Vector3 way, LayerMask layers, Triggers triggers)
{
    const float length = way.Length();
    if (layers == LayerMask() || length == 0)
        return 0;
    for (const RayHit& hit : Physics::RaycastAll(from, way / length, length + Clearance, layers, triggers)) {
        if (hit.body && hit.body->Velocity().Length() > DrivesPast)
            continue;
        // The clearance counts straight from the surface, however flat the view meets it.
        const float slant = std::max(-Dot(way / length, hit.normal), 0.2f);
        return Clamp01(1 - (hit.distance - Clearance / slant) / length);
    }
    return 0;
}

} // namespace

float ThirdPersonCamera::Blocked(Vector3 pivot, Vector3 way) const
{
    // A roof just below it would fill the picture.
    const Vector3 lower = Vector3::Up() * std::clamp(way.y, 0.0f, Headroom);
    return std::max({BlockedPart(pivot, way, obstacles, Triggers::Ignore),
        BlockedPart(pivot, way - lower, obstacles, Triggers::Ignore),
        BlockedPart(pivot, way, screens, Triggers::Include)});
}

float ThirdPersonCamera::BlockedSoon(Vector3 pivot, Vector3 way) const
{
    constexpr float still = 10;    // Degrees a second.
    constexpr float stands = 0.5f; // Metres a second.
    constexpr float bobs = 1;      // Metres a second, up and down with each step. Only a fall or a flight goes on.
    constexpr float most = 0.75f;  // Nearer it goes only if it must: the turn may end before.
    constexpr int glances = 6;     // What is slim lies between fewer.
    if (std::abs(turning) < still && moving.Length() < stands)
        return 0;
    Vector3 stride = moving * Foresight;
    if (std::abs(moving.y) < bobs)
        stride.y = 0;
    const float free = 1 - BlockedPart(pivot, stride, obstacles, Triggers::Ignore); // A wall ends it.
    float soon = 0;
    for (int glance = 1; glance <= glances; glance++) {
        const float share = static_cast<float>(glance) / glances;
        const float time = Foresight * share;
        const float there = std::min(
            Blocked(pivot + stride * std::min(share, free), Quaternion::Euler(0, turning * time, 0) * way), most);
        soon = std::max(soon, Lerp(blocked, there, Clock::FrameTime() / time)); // No sooner than needed.
    }
    return soon;
}

void ThirdPersonCamera::FollowMotion(Vector3 pivot, float yaw, bool isFresh)
{
    constexpr float unevenness = 0.06f; // Seconds over which the jerks of a hand and of steps are evened out.
    const float seconds = Clock::FrameTime();
    const float turned = DeltaAngle(std::exchange(lastYaw, yaw), yaw);
    const Vector3 moved = pivot - std::exchange(lastPivot, pivot);
    if (isFresh) {
        turning = 0;
        moving = {};
    } else if (seconds > 0) {
        const float kept = std::exp(-seconds / unevenness);
        turning = Lerp(turned / seconds, turning, kept);
        moving = Lerp(moved / seconds, moving, kept);
    }
}

void ThirdPersonCamera::Place(CameraView& view, Vector3 followed, bool isFresh)
{
    view.rotation = follow->Rotation() * Quaternion::Euler(tilt, 0, 0);
    const Quaternion heading = Quaternion::Euler(0, view.rotation.EulerAngles().y, 0);
    const Vector3 wanted = followed + heading * shoulderOffset + view.rotation * Vector3(0, armLength, -distance);
    // From where the object is, not from the damped point, which cuts corners.
    const Vector3 pivot = follow->Position();
    const Vector3 way = wanted - pivot;
    FollowMotion(pivot, view.rotation.EulerAngles().y, isFresh);
    const float seconds = Clock::FrameTime();
    const float before = isFresh ? 0 : blocked;
    const float falling = rest > 0 ? before : before * std::exp(-3 * seconds / FallBackSeconds);
    const float coming = std::min(BlockedSoon(pivot, way), before + seconds / Foresight);
    blocked = std::max({Blocked(pivot, way), coming, falling});
    // Or it would sway among trees.
    rest = blocked > before ? Foresight : rest - seconds;
    view.position = Lerp(wanted, pivot, blocked);
    if (nearest > 0 && blocked > 0) {
        // Rather among leaves than in a head.
        const Vector3 rise = Vector3::Up() * (nearest * Clamp01(1 - Distance(view.position, pivot) / (2 * nearest)));
        view.position += rise * (1 - BlockedPart(view.position, rise, obstacles, Triggers::Ignore));
    }
    // A way that runs along a wall is free, but the edge of the picture would cut into it.
    for (const Vector3 side : {heading * Vector3::Right(), heading * -Vector3::Right()}) {
        if (const auto wall = Physics::Raycast(view.position, side, Clearance, obstacles, Triggers::Ignore))
            view.position -= side * (Clearance - wall->distance);
    }
}

void DescribeThirdPersonCamera(Types& types)
{
    types.Add<ThirdPersonCamera>("ThirdPersonCamera")
        .Base<VirtualCamera>()
        .Field("shoulderOffset", &ThirdPersonCamera::shoulderOffset)
        .Field("armLength", &ThirdPersonCamera::armLength)
        .Field("distance", &ThirdPersonCamera::distance)
        .Field("tilt", &ThirdPersonCamera::tilt)
        .Field("obstacles", &ThirdPersonCamera::obstacles)
        .Field("screens", &ThirdPersonCamera::screens)
        .Field("nearest", &ThirdPersonCamera::nearest);
}

} // namespace Engine
