/*
 * Copies the rotation of the main camera, or of the first other one if there is none, onto its
 * object. The scale found on waking stays the reference, since later frames overwrite the local
 * one.
 */
#include "Engine/Render/FacesCamera.h"

#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeFacesCamera(Types& types)
{
    types.Add<FacesCamera>("FacesCamera").Base<Component>().Field("fullSizeFrom", &FacesCamera::fullSizeFrom);
}

void FacesCamera::OnWake()
{
    fullSize = Object().LocalScale();
}

void FacesCamera::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    if (!camera) {
        const std::vector<Camera*> others = Camera::All();
        camera = others.empty() ? nullptr : others.front();
    }
    if (!camera)
        return;
    if (Object().Rotation() != camera->Object().Rotation())
        Object().SetRotation(camera->Object().Rotation());
    if (fullSizeFrom > 0) {
        const float distance = Distance(Object().Position(), camera->Object().Position());
        // With fullSizeFrom at 8 the factor is 0.5 at 5 metres: (5 - 2) / (8 - 2).
        Object().SetLocalScale(fullSize * InverseLerp(fullSizeFrom / 4, fullSizeFrom, distance));
    }
}

} // namespace Engine
