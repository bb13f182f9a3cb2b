#pragma once

#include "Game/Names.h"

namespace Engine {
class AimRig;
}
class Player;
class WeaponsController;
struct CameraParameters;

// Brings cameras, hands and weapon of the player's body together: aims, shoots, and hands the picture over to a vehicle
// and back.
class ManageTPController final : public Component {
public:
    static constexpr int CallOrder = -60;

    void StickCameraToPlayer();
    void StickCameraToVehicle(SceneObject& followed);
    void StickCameraToVehicle(const CameraParameters& parameters);
    static Camera* GetPlayerCamera();
    static Camera* GetVehicleCamera();
    // Shows the shot of the present weapon.
    void Shoot();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;

    Ref<Engine::AimRig> PlayerRig;
    Ref<SceneObject> SecondHandRig_target;
    Ref<SceneObject> carTheftCamera; // On while he drags a driver out.

private:
    void Aim();

    Ref<Player> player;
    Ref<WeaponsController> weaponController;
    Ref<Animator> animator;
    double shootingUntil = 0; // Game time.
    bool wasAiming = false;
};
