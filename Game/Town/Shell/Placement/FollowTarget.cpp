/*
 * Copies the target's position and rotation in each late update; without a target its object stays
 * put.
 */
#include "Game/Town/Shell/Placement/FollowTarget.h"

#include "Engine/Types/Types.h"

void FollowTarget::OnLateUpdate()
{
    if (target)
        Object().SetPose(target->Position(), target->Rotation());
}

void DescribeFollowTarget(Engine::Types& types)
{
    types.Add<FollowTarget>("FollowTarget").Base<Component>().Field("target", &FollowTarget::target);
}
