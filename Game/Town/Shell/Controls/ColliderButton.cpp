/*
 * Turns a mouse press on a scene object into button events. An update finds the press with a ray
 * from the camera through the pointer and raises the down event. The release raises the up event
 * wherever the pointer is by then, and the click event if it is still on the object.
 */
#include "Game/Town/Shell/Controls/ColliderButton.h"

#include "Engine/Canvas/Pointer.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Controls/InputWrapper.h"

void ColliderButton::OnUpdate()
{
    if (isHeld && InputWrapper::GetMouseButtonUp())
        return Release();
    if (!InputWrapper::GetMouseButtonDown() || Input::IsMouseCaptured() || !IsUnderPointer()
        || (useEventSystem && Engine::Pointer::IsOverInterface()))
        return;
    isHeld = true;
    clickTime = Clock::Time();
    ShowPress(true);
    // A handler may disable the button, which clears isHeld, so it is tested again afterwards.
    OnButtonDown.Raise();
    // A quick click begins and ends within one frame.
    if (isHeld && !InputWrapper::GetMouseButton())
        Release();
}

void ColliderButton::OnDisabled()
{
    isHeld = false;
    ShowPress(false);
}

void ColliderButton::Release()
{
    isHeld = false;
    ShowPress(false);
    // A limit of zero means none. Held longer than the limit, the press ends with neither event.
    if (maxTimeToClick > 0.00001f && Clock::Time() - clickTime > maxTimeToClick)
        return;
    // Asked before the up event, whose handlers may move or hide the object.
    const bool isClick = IsUnderPointer();
    OnButtonUp.Raise();
    if (isClick)
        OnButtonUpAsButton.Raise();
}

bool ColliderButton::IsUnderPointer() const
{
    const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : Camera::Main();
    if (!camera)
        return false;
    const Engine::Ray ray = camera->ScreenRay(InputWrapper::mousePosition());
    const auto hit = Physics::Raycast(ray.origin, ray.direction);
    // Just the first hit counts, so a collider in front takes the press.
    return hit && hit->object == &Object();
}

void ColliderButton::ShowPress(bool isShown) const
{
    for (const auto& object : onDownObjects) {
        if (object)
            object->SetActive(isShown);
    }
}

void DescribeColliderButton(Engine::Types& types)
{
    types.Add<ColliderButton>("ColliderButton")
        .Base<Component>()
        .Field("useEventSystem", &ColliderButton::useEventSystem)
        .Field("maxTimeToClick", &ColliderButton::maxTimeToClick)
        .Field("onDownObjects", &ColliderButton::onDownObjects)
        .Field("OnButtonDown", &ColliderButton::OnButtonDown)
        .Field("OnButtonUp", &ColliderButton::OnButtonUp)
        .Field("OnButtonUpAsButton", &ColliderButton::OnButtonUpAsButton);
}
