#include "Engine/Render/FacesCamera.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeFacesCamera(Types& types)
{
    types.Add<FacesCamera>("FacesCamera").Base<Component>();
}

void FacesCamera::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    if (!camera) {
        const std::vector<Camera*> others = Camera::All();
        camera = others.empty() ? nullptr : others.front();
    }
    if (camera && Object().Rotation() != camera->Object().Rotation())
        Object().SetRotation(camera->Object().Rotation());
}

} // namespace Engine
