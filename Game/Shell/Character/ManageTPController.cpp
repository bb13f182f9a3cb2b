/*
 * Runs cameras, aiming pose and shot animation for the body that the player controls. OnWake
 * collects the components beside it, OnStart switches on what the player needs, and OnUpdate
 * decides in each frame whether he aims. Other characters may carry the component too, but OnStart
 * and OnUpdate leave at once for them. Shoot and Aim share shootingUntil, which keeps the aim
 * animation from cutting off the shot.
 */
#include "Game/Shell/Character/ManageTPController.h"

#include "Engine/Animation/AimRig.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Cameras/CameraFollow.h"
#include "Game/Shell/Cameras/CameraManager.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Character/ThirdPersonController.h"
#include "Game/Shell/Controls/GameInput.h"
#include "Game/Shell/Placement/Turning.h"
#include "Game/Shell/Props/Switching.h"
#include "Game/Shell/Weapons/Weapon.h"
#include "Game/Shell/Weapons/WeaponsController.h"

void ManageTPController::OnWake()
{
    player = Object().GetComponent<Player>();
    weaponController = Object().GetComponent<WeaponsController>();
    animator = Object().GetComponent<Animator>();
}

void ManageTPController::OnStart()
{
    if (!player || !player->isPlayer)
        return;
    // Added only when missing, so a listener placed in the scene is kept and the body does not get
    // a second one.
    if (!Object().GetComponent<Engine::AudioListener>())
        Object().AddComponent<Engine::AudioListener>();
    if (auto* controller = Object().GetComponent<ThirdPersonController>())
        controller->SetEnabled(true);
    // A body can be seated before its first frame.
    if (player->playerInteraction && player->playerInteraction->inVehicle)
        return;
    // Reached on foot only. For a seated body this would switch on the controller that
    // PlayerInteraction had switched off, and take the picture from the vehicle.
    if (auto* controller = Object().GetComponent<CharacterController>())
        controller->SetEnabled(true);
    StickCameraToPlayer();
}

void ManageTPController::StickCameraToPlayer()
{
    if (CameraManager::Ins)
        CameraManager::Ins->ShowPlayer();
}

void ManageTPController::StickCameraToVehicle(SceneObject& followed)
{
    // ShowVehicle runs before there is a target, since it returns the camera that is to follow.
    // Without a manager or a camera nothing is followed.
    CameraFollow* camera = CameraManager::Ins ? CameraManager::Ins->ShowVehicle() : nullptr;
    if (camera)
        camera->SetTarget(&followed);
}

void ManageTPController::StickCameraToVehicle(const CameraParameters& parameters)
{
    CameraFollow* camera = CameraManager::Ins ? CameraManager::Ins->ShowVehicle() : nullptr;
    if (camera)
        camera->SetTarget(parameters);
}

Camera* ManageTPController::GetPlayerCamera()
{
    return CameraManager::Ins ? CameraManager::Ins->playerCamera.Get() : nullptr;
}

Camera* ManageTPController::GetVehicleCamera()
{
    return CameraManager::Ins ? CameraManager::Ins->vehicleCamera.Get() : nullptr;
}

void ManageTPController::Shoot()
{
    const Weapon* weapon = weaponController ? weaponController->currentWeapon.Get() : nullptr;
    if (!weapon)
        return;
    // A shot at 10.0 with a length of 0.5 holds the aim animation back until 10.5. A further shot
    // moves the end on.
    shootingUntil = Clock::Time() + weapon->WeaponShootAnimationLength;
    if (animator)
        animator->Play(weapon->WeaponShootAnimationName);
}

void ManageTPController::OnUpdate()
{
    if (!player || !player->isPlayer || !GameInput::Ins)
        return;
    SetActive(carTheftCamera, animator && animator->IsPlaying("KickOut"));
    // A blocked body, such as a passenger's, does not aim even while the input is held.
    const bool aims = GameInput::Ins->aim && !(player->playerInteraction && player->playerInteraction->IsBlocked());
    if (CameraManager::Ins && CameraManager::Ins->weaponAimCamera)
        CameraManager::Ins->weaponAimCamera->SetActive(aims);
    // wasAiming gives the sensitivity back once, in the first frame without aim, and leaves it
    // alone in later ones.
    if (aims)
        Aim();
    else if (wasAiming && player->thirdPersonController)
        player->thirdPersonController->SetSensitivity(1);
    wasAiming = aims;
}

void ManageTPController::Aim()
{
    // Without a shooting weapon the pose and the sensitivity stay as they are.
    Weapon* weapon = weaponController ? weaponController->currentWeapon.Get() : nullptr;
    if (!weapon || !weapon->shootingWeapon)
        return;
    // The whole body turns to where the weapon points.
    TurnTowards(Object(), player->aimDirection, 20 * Clock::FrameTime());
    if (PlayerRig)
        PlayerRig->weight = 1;
    // Set anew in each aiming frame, because the weapon moves with the turning body and the hand
    // has to stay on it.
    if (SecondHandRig_target && weapon->LeftHandPosition)
        SecondHandRig_target->SetPose(weapon->LeftHandPosition->Position(), weapon->LeftHandPosition->Rotation());
    weapon->isAiming = true;
    if (animator && Clock::Time() >= shootingUntil)
        animator->Play(weapon->WeaponAimTriggerName);
    if (player->thirdPersonController)
        player->thirdPersonController->SetSensitivity(weapon->aimSensitivity);
}

void DescribeManageTPController(Engine::Types& types)
{
    types.Add<ManageTPController>("ManageTPController")
        .Base<Component>()
        .Field("carTheftCamera", &ManageTPController::carTheftCamera)
        .Field("PlayerRig", &ManageTPController::PlayerRig)
        .Field("SecondHandRig_target", &ManageTPController::SecondHandRig_target);
}
