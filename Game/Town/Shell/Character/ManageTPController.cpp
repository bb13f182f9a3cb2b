/*
 * Carries out on the player's body what Player has decided earlier in the same frame: it turns and
 * bends him to the aim, brings gun and left hand into place and switches the cameras. OnUpdate
 * picks the weapon to aim, ends the former aim if that weapon has changed, then aims anew every
 * frame. Crosshair, holder rotation and sensitivity are put back by EndAim, from values stored on
 * waking and at the first aiming frame. The camera calls go through CameraManager and do nothing,
 * or give null, while there is none.
 */
#include "Game/Town/Shell/Character/ManageTPController.h"

#include "Engine/Animation/AimRig.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/Posture.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"
#include "Game/Town/Shell/Placement/Turning.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"

namespace {

// Times the frame time this is the share of the remaining way covered in one frame: 20 * 0.02 s =
// 0.4. From frames of 0.05 s on it reaches 1, where Aim clamps it for the holder.
constexpr float AimPerSecond = 20;
constexpr float FurthestBack = -45; // Degrees that he leans to aim upwards.

} // namespace

void ManageTPController::OnWake()
{
    player = Object().GetComponent<Player>();
    weaponController = Object().GetComponent<WeaponsController>();
    animator = Object().GetComponent<Animator>();
    posture = Object().GetComponent<Posture>();
    // Taken before any aiming has turned the holder, as EndAim returns to this rotation.
    if (weaponController && weaponController->weaponsParent)
        carriedRotation = weaponController->weaponsParent->LocalRotation();
}

void ManageTPController::OnStart()
{
    // Bots keep only what OnWake found, which is enough for HoldWithSecondHand.
    if (!player || !player->isPlayer)
        return;
    SetActive(WeaponIdleCamera, false);
    ears = ComponentExtensions::GetOrAddComponent<Engine::AudioListener>(Object());
    if (auto* controller = Object().GetComponent<ThirdPersonController>())
        controller->SetEnabled(true);
    // A body can be seated before its first frame.
    if (player->playerInteraction && player->playerInteraction->inVehicle())
        return;
    // A seated body must not get here: PlayerInteraction::SetBlocked has switched this controller
    // off for the ride, and the picture belongs to the vehicle.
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
    // Keeps Aim from starting its own clip over that of the shot. With a length of 0.3, a shot at
    // 12.0 leaves the aiming clip out until 12.3.
    shootingUntil = Clock::Time() + weapon->WeaponShootAnimationLength;
    if (animator)
        animator->Play(weapon->WeaponShootAnimationName);
}

void ManageTPController::OnUpdate()
{
    if (!player || !player->isPlayer || !GameInput::Ins)
        return;
    if (const Camera* shown = Camera::Main(); shown && ears)
        ears->view = shown->Object();
    // Follows the clip that PlayerInteraction::KickOutOtherPlayer starts, so nobody has to switch
    // this camera off when the dragging ends or is broken off.
    SetActive(carTheftCamera, animator && animator->IsPlaying("KickOut"));
    const bool aims = GameInput::Ins->aim && CanAim();
    if (CameraManager::Ins && CameraManager::Ins->weaponAimCamera)
        CameraManager::Ins->weaponAimCamera->SetActive(aims);
    // Stricter than the aiming camera above: the gun must also be allowed and the weapon wheel
    // closed. The camera can therefore be on while no weapon is held up.
    Weapon* weapon = aims && player->IsShooting() && weaponController ? weaponController->currentWeapon.Get() : nullptr;
    // Covers letting go as well as changing guns. It has to come before Aim, which would overwrite
    // aimedWeapon and leave the old gun's crosshair on.
    if (aimedWeapon != weapon)
        EndAim();
    if (weapon)
        Aim(*weapon);
}

bool ManageTPController::CanAim() const
{
    // Relies on OnUpdate having checked the player.
    const PlayerInteraction* interaction = player->playerInteraction.Get();
    const bool isBusy = interaction && (interaction->IsBlocked() || interaction->isPuttingHandcuff);
    return !isBusy && !(player->healthModule && player->healthModule->IsUnconscious());
}

void ManageTPController::Aim(Weapon& weapon)
{
    const float share = AimPerSecond * Clock::FrameTime();
    aimedWeapon = weapon;
    aimValue = 1;
    weapon.isAiming = true;
    SetActive(weapon.Crosshair, true);
    // The whole body turns to where the weapon points, and bends up or down to it.
    TurnTowards(Object(), player->aimDirection, share);
    // The angle from straight up, less 90, is 0 for a level aim and negative upwards. Aiming 30
    // degrees down gives 120 - 90 = 30; aiming 60 up gives 30 - 90 = -60, held at -45.
    if (posture)
        posture->Lean(std::max(Angle(player->aimDirection, Vector3::Up()) - 90, FurthestBack));
    HoldWithSecondHand(weapon);
    if (SceneObject* holder = weaponController->weaponsParent.Get(); holder && weapon.aimParentLocalTarget)
        holder->SetLocalRotation(
            Lerp(holder->LocalRotation(), weapon.aimParentLocalTarget->LocalRotation(), Clamp01(share)));
    if (animator && Clock::Time() >= shootingUntil)
        animator->Play(weapon.WeaponAimTriggerName);
    if (ThirdPersonController* controller = player->thirdPersonController.Get()) {
        // Only the first aiming frame stores the value, since later ones already read the
        // weapon's. With 1 as usual and 0.4 for the gun, the second frame reads 0.4 but keeps 1.
        usualSensitivity = usualSensitivity.value_or(controller->Sensitivity);
        controller->SetSensitivity(weapon.aimSensitivity);
    }
}

void ManageTPController::EndAim()
{
    // Emptied before anything else, so that a second call finds no weapon and returns.
    const Ref<Weapon> weapon = std::exchange(aimedWeapon, nullptr);
    if (!weapon)
        return;
    weapon->isAiming = false;
    SetActive(weapon->Crosshair, false);
    // The controller needs no check here: OnUpdate takes a weapon to aim only from an existing
    // one.
    if (weaponController->weaponsParent)
        weaponController->weaponsParent->SetLocalRotation(carriedRotation);
    if (const auto sensitivity = std::exchange(usualSensitivity, {}); sensitivity && player->thirdPersonController)
        player->thirdPersonController->SetSensitivity(*sensitivity);
}

void ManageTPController::HoldWithSecondHand(const Weapon& weapon)
{
    // If the rig, its target or the weapon's place for the hand is missing, the weight falls to 0
    // and the rig no longer pulls the arm.
    if (!PlayerRig || !SecondHandRig_target || !weapon.LeftHandPosition)
        return LetGoWithSecondHand();
    PlayerRig->weight = 1;
    // The hand's angles are relative to the weapon, so the grip stays right however the gun is
    // turned. This has to be repeated each frame, as the pose is given in world space.
    SecondHandRig_target->SetPose(
        weapon.LeftHandPosition->Position(), weapon.Object().Rotation() * Quaternion::Euler(weapon.LeftHandRotation));
}

void ManageTPController::LetGoWithSecondHand()
{
    if (PlayerRig)
        PlayerRig->weight = 0;
}

void ManageTPController::HideHeadMesh()
{
    constexpr float delay = 0.7f;
    CallLater(&ManageTPController::ShowHeadMeshes, delay);
}

void ManageTPController::ShowHeadMeshes()
{
    SetAllActive(headMeshes, true);
}

void DescribeManageTPController(Engine::Types& types)
{
    types.Add<ManageTPController>("ManageTPController")
        .Base<Component>()
        .Field("carTheftCamera", &ManageTPController::carTheftCamera)
        .Field("PlayerRig", &ManageTPController::PlayerRig)
        .Field("SecondHandRig_target", &ManageTPController::SecondHandRig_target)
        .Field("WeaponIdleCamera", &ManageTPController::WeaponIdleCamera)
        .Field("headMeshes", &ManageTPController::headMeshes)
        .Operation("HideHeadMesh", &ManageTPController::HideHeadMesh)
        .Operation("CmdSetAimValue", &ManageTPController::SetAimValue)
        .Operation("RpcSetAimValue", &ManageTPController::SetAimValue);
}
