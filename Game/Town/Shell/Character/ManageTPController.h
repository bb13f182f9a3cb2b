#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <vector>

namespace Engine {
class AimRig;
class AudioListener;
} // namespace Engine
class Player;
class Posture;
class Weapon;
class WeaponsController;
struct CameraParameters;

// Brings cameras, hands and weapon of the player's body together: aims, shoots, and hands the picture over to a vehicle
// and back.
class ManageTPController final : public Component {
public:
    static constexpr int CallOrder = -60; // After the player has chosen to shoot.

    void StickCameraToPlayer();
    void StickCameraToVehicle(SceneObject& followed);
    void StickCameraToVehicle(const CameraParameters& parameters);
    static Camera* GetPlayerCamera();
    static Camera* GetVehicleCamera();
    // Shows the shot of the present weapon.
    void Shoot();
    // The left hand, if the weapon has a place for it. For bots too.
    void HoldWithSecondHand(const Weapon& weapon);
    void LetGoWithSecondHand();
    // Switches the head meshes on, a moment later.
    void HideHeadMesh();
    void SetAimValue(int value) { aimValue = value; }

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;

    Ref<Engine::AimRig> PlayerRig;
    Ref<SceneObject> SecondHandRig_target;
    Ref<SceneObject> carTheftCamera; // On while he drags a driver out.
    Ref<SceneObject> WeaponIdleCamera;
    std::vector<Ref<SceneObject>> headMeshes;

    // Running state.
    int aimValue = 0; // 1 once he has aimed.

private:
    bool CanAim() const;
    void Aim(Weapon& weapon);
    void EndAim();
    void ShowHeadMeshes();

    Ref<Player> player;
    Ref<WeaponsController> weaponController;
    Ref<Animator> animator;
    Ref<Posture> posture;
    Ref<Engine::AudioListener> ears;
    Ref<Weapon> aimedWeapon;
    Quaternion carriedRotation;            // Of the weapons' holder.
    std::optional<float> usualSensitivity; // While the weapon's stands in its place.
    double shootingUntil = 0;              // Game time.
};
