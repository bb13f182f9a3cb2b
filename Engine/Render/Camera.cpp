/*
 * Converts between world and screen points and builds the matrices for drawing. All of it comes
 * from the pose of the object, the field of view and the current screen size, read anew at each
 * call, so nothing has to be updated after a change. Enabled cameras stand in the RenderLists of
 * the current world, where Main and All find them.
 */
#include "Engine/Render/Camera.h"

#include "Engine/Display/Display.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Types/Types.h"

namespace Engine {
namespace {

Vector2 ScreenSize()
{
    const ScreenInfo& screen = Display::Screen();
    // At least one pixel each way, as the callers divide by these.
    return {static_cast<float>(std::max(screen.width, 1)), static_cast<float>(std::max(screen.height, 1))};
}

// Half of what is seen at a distance of 1.
Vector2 ViewSlope(const Camera& camera)
{
    const Vector2 size = ScreenSize();
    // The clamp keeps the tangent positive and finite. At 60 degrees on 1920 x 1080 the slope is
    // 0.577 upwards and 1.026 sideways.
    const float slope = std::tan(std::clamp(camera.fieldOfView, 1.0f, 179.0f) * DegreesToRadians / 2);
    return {slope * size.x / size.y, slope};
}

} // namespace

void Camera::OnEnabled()
{
    World::Current().Room<RenderLists>().cameras.push_back(this);
}
void Camera::OnDisabled()
{
    std::erase(World::Current().Room<RenderLists>().cameras, this);
}

Vector3 Camera::WorldToScreen(Vector3 point) const
{
    const Vector3 seen = Object().Rotation().Inverse() * (point - Object().Position());
    const Vector2 size = ScreenSize();
    const Vector2 slope = ViewSlope(*this);
    // Avoids a division by zero in the plane of the camera; the z returned is still the true one.
    const float depth = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
    return {(seen.x / (depth * slope.x) + 1) * size.x / 2, (seen.y / (depth * slope.y) + 1) * size.y / 2, seen.z};
}

// Undoes WorldToScreen for the same z. At z = 0 every pixel gives the position of the camera.
Vector3 Camera::ScreenToWorld(Vector3 point) const
{
    const Vector2 size = ScreenSize();
    const Vector2 slope = ViewSlope(*this);
    const Vector3 seen{(point.x / size.x * 2 - 1) * slope.x, (point.y / size.y * 2 - 1) * slope.y, 1};
    return Object().Position() + Object().Rotation() * (seen * point.z);
}

Ray Camera::ScreenRay(Vector2 point) const
{
    const Vector3 origin = ScreenToWorld({point.x, point.y, nearDistance});
    return {origin, (origin - Object().Position()).Normalized()};
}

Matrix4x4 Camera::ViewMatrix() const
{
    const Quaternion turn = Object().Rotation().Inverse();
    // The inverse of the pose: turn * (p - position) equals turn * p + turn * -position.
    return Matrix4x4::FromPose(turn * -Object().Position(), turn, Vector3::One());
}

Matrix4x4 Camera::ProjectionMatrix() const
{
    const Vector2 slope = ViewSlope(*this);
    const float nearest = std::max(nearDistance, 0.001f);
    // Keeps the depth above 0, by which the matrix divides.
    const float farthest = std::max(farDistance, nearest * 1.01f);
    const float depth = farthest - nearest;
    // Column by column, with w = z. For distances 1 and 3, z becomes 2z - 3: -1 / 1 at the near
    // end and 3 / 3 at the far one.
    return {{1 / slope.x, 0, 0, 0, 0, 1 / slope.y, 0, 0, 0, 0, (farthest + nearest) / depth, 1, 0, 0,
        -2 * farthest * nearest / depth, 0}};
}

Camera* Camera::Main()
{
    for (Camera* camera : World::Current().Room<RenderLists>().cameras) {
        if (camera->Object().HasTag("MainCamera"))
            return camera;
    }
    return nullptr;
}

std::vector<Camera*> Camera::All()
{
    // A copy, so that sorting leaves the order of enabling alone, by which Main picks the first.
    // Equal depths keep that order.
    std::vector<Camera*> cameras = World::Current().Room<RenderLists>().cameras;
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
    return cameras;
}

void DescribeCamera(Types& types)
{
    types.Add<Camera>("Camera")
        .Base<Component>()
        .Field("fieldOfView", &Camera::fieldOfView)
        .Field("nearDistance", &Camera::nearDistance)
        .Field("farDistance", &Camera::farDistance)
        .Field("depth", &Camera::depth)
        .Field("layers", &Camera::layers)
        .Field("clearsBackground", &Camera::clearsBackground);
}

} // namespace Engine
