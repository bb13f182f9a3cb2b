/*
 * Turns its object towards the active camera's position in each late update; without a manager or
 * camera the rotation stays.
 */
#include "Game/Town/Shell/Placement/LookAt.h"

#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"

void LookAt::OnLateUpdate()
{
    if (const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr)
        Object().LookAt(camera->Object().Position());
}

void DescribeLookAt(Engine::Types& types)
{
    types.Add<LookAt>("LookAt").Base<Component>();
}
