/*
 * Moves a target distance towards the near limit while an obstacle is reported and towards the far
 * limit otherwise, and lets the camera follow it smoothly. Reports come from two sources: trigger
 * contacts, noted in isTouching, and a ray towards rayTarget, cast only if obstacleAvoidance is
 * on. OnLateUpdate joins them and lets two timers decide when the target may move.
 */
#include "Game/Town/Shell/Cameras/CameraAvoidance.h"

#include "Engine/CameraRig/ThirdPersonCamera.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"

#include <algorithm>

void CameraAvoidance::OnWake()
{
    body = Object().GetComponent<Engine::ThirdPersonCamera>();
    chase = Object().GetComponent<CameraFollow>();
    // A ThirdPersonCamera starts at the same distance as the target, so that it does not drift at
    // the beginning.
    targetCameraDistance = maxCameraDistance;
    if (body)
        body->distance = maxCameraDistance;
    else if (chase)
        chase->distance = maxCameraDistance;
}

void CameraAvoidance::OnTriggerStay(Collider& other)
{
    // Joined by or, because each collider brings its own call, and one that is no obstacle must
    // not wipe out one found before it.
    isTouching |= !other.IsTrigger() && obstacleLayers.Has(other.Layer());
}

// The first thing on the way from the camera must be what it looks at.
bool CameraAvoidance::IsViewBlocked() const
{
    if (!rayTarget)
        return false;
    // A virtual camera's own object does not move.
    const Camera* shown = body && CameraManager::Ins ? CameraManager::Ins->playerCamera.Get() : nullptr;
    const Vector3 eye = (shown ? shown->Object() : Object()).Position();
    // Twice the greatest distance leaves the ray room to reach a target that is farther off than
    // the camera's limit.
    const auto hit =
        Physics::Raycast(eye, rayTarget->Position() - eye, maxCameraDistance * 2, obstacleLayers, Triggers::Ignore);
    // A ray that hits nothing counts as a free view, and so does a first hit on the layer
    // rayLayerName.
    return hit && hit->object->Layer() != Layers::Find(rayLayerName);
}

void CameraAvoidance::OnLateUpdate()
{
    const float frameTime = Clock::FrameTime();
    // The whole range takes changeCameraDistanceTime: from 2 to 6 metres in 2 seconds, a frame of
    // 0.02 seconds moves the target by 0.04. The lower bound of 0.01 prevents a division by zero.
    const float step = (maxCameraDistance - minCameraDistance) / std::max(changeCameraDistanceTime, 0.01f) * frameTime;
    // Each branch resets the timer of the other, so only an unbroken stretch longer than its
    // waiting time moves the target. A brief touch or gap therefore leaves it where it is. The ray
    // is not cast when a contact has already settled the matter.
    if (isTouching || (obstacleAvoidance && IsViewBlocked())) {
        timeSinceCollision = 0;
        collisionTime += frameTime;
        if (collisionTime > avoidCollisionTime)
            targetCameraDistance = MoveTowards(targetCameraDistance, minCameraDistance, step);
    } else {
        collisionTime = 0;
        timeSinceCollision += frameTime;
        if (timeSinceCollision > returnToInitPositionTime)
            targetCameraDistance = MoveTowards(targetCameraDistance, maxCameraDistance, step);
    }
    if (!body && !chase)
        return;
    float& value = body ? body->distance : chase->height;
    // SmoothDamp keeps its speed in velocity from one frame to the next, so that must outlive the
    // call. The clamp holds the result within the limits whatever value it started from.
    value = std::clamp(SmoothDamp(value, targetCameraDistance, velocity, dampingTime, frameTime), minCameraDistance,
        maxCameraDistance);
}

void DescribeCameraAvoidance(Engine::Types& types)
{
    types.Add<CameraAvoidance>("CameraAvoidance")
        .Base<Component>()
        .Field("minCameraDistance", &CameraAvoidance::minCameraDistance)
        .Field("maxCameraDistance", &CameraAvoidance::maxCameraDistance)
        .Field("dampingTime", &CameraAvoidance::dampingTime)
        .Field("changeCameraDistanceTime", &CameraAvoidance::changeCameraDistanceTime)
        .Field("returnToInitPositionTime", &CameraAvoidance::returnToInitPositionTime)
        .Field("avoidCollisionTime", &CameraAvoidance::avoidCollisionTime)
        .Field("obstacleAvoidance", &CameraAvoidance::obstacleAvoidance)
        .Field("obstacleLayers", &CameraAvoidance::obstacleLayers)
        .Field("rayTarget", &CameraAvoidance::rayTarget)
        .Field("rayLayerName", &CameraAvoidance::rayLayerName);
}
