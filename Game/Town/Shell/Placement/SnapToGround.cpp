/*
 * Casts a ray down at intervals and sets the object on the ground it meets, turned to the slope.
 * Each snap starts afresh from the local pose kept on waking.
 */
#include "Game/Town/Shell/Placement/SnapToGround.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"

using VectorExtensionMethods::WithY;

void SnapToGround::OnWake()
{
    localStartPosition = Object().LocalPosition();
    localStartRotation = Object().LocalRotation();
}

void SnapToGround::OnUpdate()
{
    if (Clock::Time() - lastSnapTime <= interval)
        return;
    lastSnapTime = Clock::Time();
    Snap();
}

void SnapToGround::Snap()
{
    constexpr float rise = 3;
    constexpr float reach = 10;
    // From 3 above the object the ray runs 10 down, so it finds ground up to 7 below the present
    // position.
    const auto ground = Physics::Raycast(Object().Position() + Vector3::Up() * rise, -Vector3::Up(), reach,
        LayerMask::Of({Layers::Default}), Triggers::Ignore);
    // Ground that has a body may move, so the object keeps the pose it has.
    if (ground && ground->body)
        return;
    // The new pose builds on the present one. Without this reset the sideways part of
    // hitPointOffset would add up with each snap.
    Object().SetLocalPosition(localStartPosition);
    Object().SetLocalRotation(localStartRotation);
    if (!ground)
        return;
    Object().SetPose(WithY(Object().Position(), ground->point.y) + hitPointOffset,
        Quaternion::FromTo(Object().Up(), ground->normal) * Object().Rotation());
}

void DescribeSnapToGround(Engine::Types& types)
{
    types.Add<SnapToGround>("SnapToGround")
        .Base<Component>()
        .Field("hitPointOffset", &SnapToGround::hitPointOffset)
        .Field("interval", &SnapToGround::interval);
}
