/*
 * Gives an object the rotation of the main camera at each update; without a main camera the object
 * keeps the rotation that it has.
 */
#include "Game/Front/Multiplayer/Widgets/UIElementFaceCamera.h"

#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"

void UIElementFaceCamera::OnUpdate()
{
    if (const Camera* camera = Camera::Main())
        uiElement->SetRotation(camera->Object().Rotation());
}

void DescribeUIElementFaceCamera(Engine::Types& types)
{
    types.Add<UIElementFaceCamera>("UIElementFaceCamera")
        .Base<Component>()
        .Field("uiElement", &UIElementFaceCamera::uiElement);
}
