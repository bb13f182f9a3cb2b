#pragma once

#include "Game/Base/Names.h"

#include <string>

// One weapon in a character's hands, a gun or something to strike with. Its object's name is what the store sells and
// stores.
class Weapon final : public Component {
public:
    // What it adds to a blow: its own damage, or 10 for a gun.
    float GetMeleeWeapon() const { return shootingWeapon ? 10 : damage; }
    // Where bullets begin; the weapon itself when it names no place.
    Vector3 Muzzle() const;

    bool shootingWeapon = false;
    bool isSwung = false; // A club, not a fist.
    float damage = 10;    // Of one bullet or blow.
    int bulletPerShot = 1;
    float shootingMinInterval = 0.2f; // Seconds until the next shot: a random value between the two.
    float shootingMaxInterval = 0.2f;
    float BulletSpread = 0.5f; // Degrees, on each axis.
    float BulletSpeed = 100;   // Metres a second.
    Ref<SceneObject> WeaponBulletTemplate;
    Ref<SceneObject> CurrentWeaponBulletSpawnPoint;
    Ref<SceneObject> CartridgeEjectTemplate;
    Ref<SceneObject> CartridgeEjectEffectSpawnPoint;

    Ref<SceneObject> Crosshair;
    Ref<SceneObject> LeftHandPosition;     // Without one the left hand stays as it is animated.
    Vector3 LeftHandRotation;              // Degrees, in the space of the weapon.
    Ref<SceneObject> aimParentLocalTarget; // While he aims, the holder of the weapons takes on its local rotation.
    float normalSensitivity = 1;
    float aimSensitivity = 1;
    std::string WeaponIdleTriggerName;
    std::string WeaponAimTriggerName;
    std::string WeaponShootAnimationName;
    float WeaponShootAnimationLength = 0.2f;

    bool isAiming = false;
};
