/*
 * Ties objects to others frame by frame: one copies a target's pose, one takes over chosen
 * coordinates, one faces the active camera, and one turns a virtual camera. The first three work
 * in the late update, so that they read places already settled in the update. Where the target or
 * camera is missing, nothing is changed.
 */
#include "Game/Shell/Helpers/Following.h"

#include "Engine/CameraRig/OffsetCamera.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Cameras/CameraManager.h"

void FollowTarget::OnLateUpdate()
{
    if (target)
        Object().SetPose(target->Position(), target->Rotation());
}

void OffsetPositionController::OnLateUpdate()
{
    if (!targetTransform)
        return;
    const Vector3 goal = targetTransform->Position();
    const Vector3 own = Object().Position();
    // With the default axes an object at (1, 5, 1) and a target at (4, 9, 6) give (4, 5, 6).
    Object().SetPosition({followX ? goal.x : own.x, followY ? goal.y : own.y, followZ ? goal.z : own.z});
}

void LookAt::OnLateUpdate()
{
    if (const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr)
        Object().LookAt(camera->Object().Position());
}

void CameraOrbital::OnUpdate()
{
    // A full circle takes 7.2 seconds.
    constexpr float degreesPerSecond = 50;
    if (vcam)
        vcam->angle += degreesPerSecond * Clock::FrameTime();
}

void DescribeFollowing(Engine::Types& types)
{
    types.Add<FollowTarget>("FollowTarget").Base<Component>().Field("target", &FollowTarget::target);
    types.Add<OffsetPositionController>("OffsetPositionController")
        .Base<Component>()
        .Field("targetTransform", &OffsetPositionController::targetTransform)
        .Field("followX", &OffsetPositionController::followX)
        .Field("followY", &OffsetPositionController::followY)
        .Field("followZ", &OffsetPositionController::followZ);
    types.Add<LookAt>("LookAt").Base<Component>();
    types.Add<CameraOrbital>("CameraOrbital").Base<Component>().Field("vcam", &CameraOrbital::vcam);
}
