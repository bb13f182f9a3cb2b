/*
 * Turns mouse movement into the two axes of a free-look camera. Waking stores the camera in a
 * static reference, which OnUpdate and ResetAxis share, so the axes can be reset without an
 * instance at hand.
 */
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"

#include "Engine/CameraRig/FreeLookCamera.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

namespace {

constexpr float PixelsFromLowestToHighest = 100; // At a sensitivity of 1.

// Every open menu of the kit, the building menu among them, takes the keys.
bool IsMouseTaken()
{
    return !TakesKeys::Reach(KeyTaker::Play) || PlayerInventoryModule::inMenu()
        || PlayerInventoryModule::inWeaponWheel() || EmoteWheel::isEmoteWheelActive();
}

} // namespace

void TPCameraController::ResetAxis()
{
    if (!freeLook)
        return;
    freeLook->vertical = 0.5f;
    freeLook->horizontal = 0;
}

void TPCameraController::LockCursor(bool)
{
    Input::CaptureMouse(false);
}

void TPCameraController::OnWake()
{
    // Shared by all instances: the last to wake decides which camera is turned, or none if its
    // object has no such component.
    freeLook = Object().GetComponent<Engine::FreeLookCamera>();
}

void TPCameraController::OnUpdate()
{
    // Without a target to look at, the mouse is left alone too.
    if (!freeLook || !freeLook->lookAt || IsMouseTaken())
        return;
    const Vector2 turn = Input::MouseMovement() * _mouseSensitivity;
    // Height runs from 0 to 1 and is held there, while the heading may grow past 360. At a
    // sensitivity of 0.9, 10 pixels change the height by 0.09 and the heading by 9 degrees.
    freeLook->vertical = Clamp01(freeLook->vertical - turn.y / PixelsFromLowestToHighest);
    freeLook->horizontal += turn.x;
}

void DescribeTPCameraController(Engine::Types& types)
{
    types.Add<TPCameraController>("TPCameraController")
        .Base<Component>()
        .Field("_mouseSensitivity", &TPCameraController::_mouseSensitivity)
        .Operation("ResetAxis", &TPCameraController::ResetAxis)
        .Operation("LockCursor", &TPCameraController::LockCursor);
}
