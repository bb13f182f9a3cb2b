#pragma once

#include "Game/Base/Names.h"

class Weapon;

// Fires the weapon in a character's hands.
class WeaponsController final : public Component {
public:
    static constexpr float ChestHeight = 1.3f; // Metres.

    bool CanShoot() const { return lastTimeShoot < Clock::Time(); }
    // All bullets of one shot, each with its own spread. The direction is of unit length.
    void ShootBullet(Vector3 shootingDirection);
    // What he holds stays in his hand meanwhile.
    void ShowWeapons(bool areShown);
    // All colliders of one tree pass through all of the other, or meet them again.
    static void SetCollisions(bool ignoreCollision, const SceneObject* one, const SceneObject* other);

    void OnWake() override;

    Ref<SceneObject> weaponsParent;     // Holds the guns and what the player strikes with.
    Ref<SceneObject> meleeWeaponParent; // Holds what a boxing bot may strike with.
    Ref<Weapon> currentWeapon;

private:
    double lastTimeShoot = 0; // The next shot comes after this game time.
    bool isPlayer = false;
};
