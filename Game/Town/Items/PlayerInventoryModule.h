#pragma once

#include "Game/Town/Items/Inventory.h"

class GameInput;
class Player;

// What a character carries and is busy with.
class PlayerInventoryModule final : public Inventory {
public:
    // A gun of the equipped name is at hand. Written by the player in every frame.
    static bool& ShootingAllowed();
    // The bag is open.
    static bool& inMenu();
    static bool& inWeaponWheel();

    // The other body gets all slots in place of its own, also before it has woken. This one's are left empty.
    void HandOverTo(PlayerInventoryModule& other);

    // Its owner sits in a vehicle, or is stealing one.
    bool inCar() const;

    void OnWake() override;

    // Running state.
    Ref<Player> player;
    Ref<GameInput> _input;
    Ref<Animator> animator;
    bool inShop = false;
    bool usesParachute = false;
    bool isAiming = false;
    bool isWeaponWheelActive = false;
};
