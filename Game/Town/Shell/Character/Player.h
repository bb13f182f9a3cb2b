#pragma once

#include "Game/Base/Names.h"

#include <string_view>
#include <vector>

namespace Engine {
class Renderer;
}
class Health;
class ManageTPController;
class MMAModule;
class PlayerInteraction;
class PlayerInventoryModule;
class ThirdPersonController;
class VehicleDriver;
class Weapon;
class WeaponsController;

// At the centre of every character body, the player's and the bots'. On the player's it fights, aims and shoots by the
// state of the controls.
class Player final : public Component {
public:
    static constexpr int CallOrder = -70; // Before those who do what it decides.

    // The active player body; never a bot.
    static inline Ref<Player> Instance;
    // The player stands in a combat zone that still has guards, and does not walk.
    static bool& IsFightingInMMa();

    // Upgrades times the bonus of the chosen character; 1 without an upgrade controller.
    static float EarningsMultiplier();
    static float PowerMultiplier();
    static float HealthValue();

    // The player on foot, or a vehicle that the player drives.
    static bool IsPlayer(const SceneObject& object);
    // The direction with its fall limited to so many degrees; of unit length or zero.
    static Vector3 ClampDownAngle(Vector3 direction, float maxDownAngle);

    // Leaves any vehicle first.
    void Teleport(Vector3 newPosition);
    void SetInsideVehicle(VehicleDriver& vehicle);
    // In a job vehicle; see PlayerInteraction::PlayerInVehicle for both kinds.
    bool isInsideVehicle() const;
    void SetPositionAndRotation(Vector3 position, const Quaternion& rotation);
    // He has a gun and aims it.
    bool IsShooting() const;
    void LowerGun();
    float GetDmgDPS() const;
    void UpdateHealthHandler();
    void ActivatePlayer();

    void OnWake() override;
    void OnEnabled() override;
    void OnUpdate() override;

    int playerID = 0; // Of the character whose body this is.
    bool isPlayer = false;
    LayerMask shootingLayers = LayerMask::Everything();

    // Running state.
    Vector3 aimDirection;
    std::vector<Ref<Weapon>> weapons;
    Ref<PlayerInteraction> playerInteraction;
    Ref<PlayerInventoryModule> inventory;
    Ref<WeaponsController> weaponsController;
    Ref<ManageTPController> manageTPController;
    Ref<MMAModule> mmaModule;
    Ref<Health> healthModule;
    Ref<ThirdPersonController> thirdPersonController;
    Ref<Animator> animator;

private:
    void FightByHand();
    void CountStatistics();
    void Shoot();
    Vector3 FindAimDirection() const;
    // The weapon of this name is shown and taken, all others are hidden.
    void TakeWeapon(std::string_view name);
    bool HasWeapon(std::string_view name) const;

    std::vector<Ref<Engine::Renderer>> renderers; // Skin and hair.
    double lastTimePunch = 0;                     // Real time.
    double raisedGunAt = 0;                       // Game time.
    bool wasShooting = false;
    Vector3 lastPosition; // Zero: not known yet.
};
