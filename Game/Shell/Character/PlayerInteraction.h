#pragma once

#include "Game/Names.h"

class Player;
class VehicleDriver;

// What a character does with vehicles and handcuffs.
class PlayerInteraction final : public Component {
public:
    // The player is in a vehicle of either kind. The event may come several times with the same value.
    static bool PlayerInVehicle();
    static Event<bool>& PlayerInOutVehicleEvent();
    static void ChangeStatePlayerInOutVehicle(bool state);

    // For the player only, who leaves another vehicle first.
    void GetInVehicle(VehicleDriver& vehicleDriver);
    void GetInVehicleDelayed(VehicleDriver& vehicleDriver, float delay);
    void GetOutVehicle();
    // Out of whatever it is in, at once and where it is. Nothing for one who is on foot.
    void InstantExitVehicle();

    // The body takes the pose of this point in every frame; none lets it go, upright.
    void PinTo(SceneObject* point);
    // It neither walks nor touches anything.
    bool IsBlocked() const { return isBlocked; }

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    SceneEvent<> HandcuffedEvent;
    SceneEvent<> OnPlayerImmobilized; // By handcuffs or by death.

    // Running state.
    bool inVehicle = false;
    bool isPuttingHandcuff = false;
    bool isHandcuffed = false; // For good.
    Ref<Player> player;
    Ref<VehicleDriver> myVehicleDriver;

private:
    bool IsThePlayer() const;
    void SetBlocked(bool blocked);
    void BecomePassenger();
    void BecomeWalker();
    Routine GetInAfter(Ref<VehicleDriver> vehicleDriver, float delay);

    Ref<SceneObject> transformToStickTo;
    bool isBlocked = false;
};
