/*
 * Swaps two ways of control on the local body: the kit's, with its free-look camera, and the
 * game's own. Whether the camera object is active tells which one is in use.
 */
#include "Game/Front/Multiplayer/Controllers/ControllerSwitch.h"

#include "Engine/CameraRig/FreeLookCamera.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Controllers/TPCharacterController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"

void ControllerSwitch::Flip()
{
    if (!freeLookCamera || !Player::Instance)
        return;
    const SceneObject& body = Player::Instance->Object();
    // Read before the camera is switched: an inactive camera means that the kit takes over now.
    const bool usesKit = !freeLookCamera->IsActive();
    // Handing over the body's heading keeps the view from jumping: a body turned to 90 degrees
    // starts the camera at 90.
    freeLookCamera->GetComponent<Engine::FreeLookCamera>()->horizontal = body.EulerAngles().y;
    freeLookCamera->SetActive(usesKit);
    body.GetComponent<TPCharacterController>()->SetEnabled(usesKit);
    body.GetComponent<ThirdPersonController>()->SetEnabled(!usesKit);
}

void DescribeControllerSwitch(Engine::Types& types)
{
    types.Add<ControllerSwitch>("ControllerSwitch")
        .Base<Component>()
        .Field("freeLookCamera", &ControllerSwitch::freeLookCamera)
        .Operation("Flip", &ControllerSwitch::Flip);
}
