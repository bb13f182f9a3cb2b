/*
 * Clamps the x part of a camera view's rotation between two limits; normalising afterwards is
 * needed because changing one part alone would leave the quaternion without unit length.
 */
#include "Game/Town/Shell/Cameras/LockCamera.h"

#include "Engine/Types/Types.h"

#include <algorithm>

void LockCamera::Finish(Engine::CameraView& view)
{
    view.rotation.x = std::min(std::max(view.rotation.x, m_MinXRotation), m_MaxXRotation);
    view.rotation = view.rotation.Normalized();
}

void DescribeLockCamera(Engine::Types& types)
{
    types.Add<LockCamera>("LockCamera")
        .Base<Component>()
        .Field("m_MinXRotation", &LockCamera::m_MinXRotation)
        .Field("m_MaxXRotation", &LockCamera::m_MaxXRotation);
}
