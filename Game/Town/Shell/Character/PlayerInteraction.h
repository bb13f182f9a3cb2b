#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <string>
#include <vector>

class ButtonVehicle;
class IRide;
class Player;
class VehicleDriver;
class VehicleSync;

// What a character does with vehicles and handcuffs.
class PlayerInteraction final : public Component {
public:
    static PlayerInteraction* OfThePlayer(); // None without a player.
    // The player is in a vehicle of either kind. The event may come several times with the same value.
    static bool PlayerInVehicle();
    static Event<bool>& PlayerInOutVehicleEvent();

    // For the player only, who leaves another vehicle first. Nothing for one who is dead or lies.
    void GetInVehicle(VehicleDriver& vehicleDriver);
    void GetInVehicleDelayed(VehicleDriver& vehicleDriver, float delay);
    void GetInVehicle(VehicleSync& vehicleSync);
    // Out of a fast car he tumbles.
    void GetOutVehicle();
    // At once: beside a job vehicle, but where it is in a car. Nothing for one who is on foot.
    void InstantExitVehicle();

    // The character's side of what the seats of a car do; for VehicleSync.
    bool CanBoard() const;
    void EnterVehicle(VehicleSync& vehicleToEnter, int animID);
    void SitAtOnce(int animID);
    float ExitSeconds() const;
    void ExitVehicle(int animID, bool forcedExit);
    // The seat is free: he stands, or leaps, where he is.
    void Exited();
    void KickOutOtherPlayer(SceneObject* pointToTeleport, float animDuration, VehicleSync& vehicle, bool forcedEnter);
    bool IsStealingCar() const;

    // From boarding until he stands on the ground again.
    bool inVehicle() const { return ride.has_value(); }
    // He sits in it, or its driver is on his way out for him.
    bool inCar() const { return inVehicle() || IsStealingCar(); }
    // Each is none when he is in no such vehicle.
    IRide* Ride() const { return ride ? ride->Get() : nullptr; }
    VehicleSync* myVehicle() const;
    VehicleDriver* myVehicleDriver() const;

    // The player on foot stands where this button offers its vehicle, or does so no longer.
    void Offer(ButtonVehicle& button);
    void Withdraw(ButtonVehicle& button);
    // Of those that show; none when none does.
    ButtonVehicle* NearestOffer() const;

    // The nearest of another group within reach, if there is one. It keeps him busy for six seconds.
    void FindAndHandcuff();
    void Handcuff(PlayerInteraction& enemy);
    // He takes the policeman's place; the clip has him stand a step ahead of it.
    void Handcuffed(const SceneObject& policeman);

    bool IsThePlayer() const;
    // The body takes the pose of this point in every frame; none lets it go, upright.
    void PinTo(SceneObject* point);
    // The same for the open seat of a job vehicle, which he reaches with a jump.
    void HopInto(SceneObject& seat);
    // It neither walks nor touches anything.
    bool IsBlocked() const { return isBlocked; }

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDisabled() override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    SceneEvent<> HandcuffedEvent;
    SceneEvent<> OnPlayerImmobilized; // By handcuffs or by death.

    // Running state.
    bool isPuttingHandcuff = false;
    bool isHandcuffed = false; // For good.
    Ref<Player> player;

private:
    struct Hop {
        Vector3 position;
        Quaternion rotation;
        double began = 0; // Game time.
    };
    bool IsDown() const; // Dead, or lying.
    void Play(const std::string& state);
    void EndHandcuffing();
    void ShowWeapons(bool areShown);
    void WithdrawAll();
    void SetBlocked(bool blocked);
    void BecomePassenger(IRide& vehicle);
    void BecomeWalker();
    Routine GetInAfter(Ref<VehicleDriver> vehicleDriver, float delay);
    Routine DragOut(float seconds, Ref<VehicleSync> vehicle, bool forcedEnter);

    std::optional<Ref<IRide>> ride; // Its vehicle may be gone, with him still on the way out.
    std::vector<Ref<ButtonVehicle>> offers;
    RoutineHandle draggingOut;
    bool meansToArrest = false;       // As soon as he has dragged him out.
    double handcuffingUntil = 0;      // Game time.
    float currentVehicleVelocity = 0; // Kilometres an hour, when he asked to get out.
    Ref<SceneObject> transformToStickTo;
    std::optional<Hop> hop; // On the way there.
    bool isBlocked = false;
};
