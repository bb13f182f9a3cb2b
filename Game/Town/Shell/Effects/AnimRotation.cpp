/*
 * Turns an object a little further each frame about its own axes, and registers the component with
 * its one setting.
 */
#include "Game/Town/Shell/Effects/AnimRotation.h"

#include "Engine/Types/Types.h"

void AnimRotation::OnUpdate()
{
    // The frame time makes the speed independent of the frame rate: 2 degrees at 30 frames a
    // second give 2 * 60 / 30 = 4 degrees a frame.
    Object().SetLocalRotation(Object().LocalRotation() * Quaternion::Euler(rotateSpeed * 60 * Clock::FrameTime()));
}

void DescribeAnimRotation(Engine::Types& types)
{
    types.Add<AnimRotation>("AnimRotation").Base<Component>().Field("rotateSpeed", &AnimRotation::rotateSpeed);
}
