#pragma once

#include "Game/Town/Vehicles/Seats/IRide.h"

#include <vector>

class ButtonVehicle;
class CarController;
class PlayerAI;
class TrafficCar;

// The seats and doors of an arcade car: who gets in, who is dragged out, who leaves. It times each of these; the
// character's side is PlayerInteraction.
class VehicleSync final : public Component, public IRide {
public:
    struct Seat {
        SceneObject* GetKickedOutPoint() const { return (getKickedOutPoint ? getKickedOutPoint : EnterPoint).Get(); }
        SceneObject* KickOutPoint() const { return (kickOutPoint ? kickOutPoint : EnterPoint).Get(); }

        bool DriverSeat = false;
        Ref<SceneObject> SeatPoint;
        Ref<SceneObject> EnterPoint;
        Ref<SceneObject> getKickedOutPoint; // Where one who is dragged out ends.
        Ref<SceneObject> kickOutPoint;      // Where the one stands who drags him.
        int AnimID = 0;                     // Ends the states "EnterVehicle", "Seated" and "ExitVehicle".
        int AnimShortenedID = 0;            // The same after dragging the driver out.
        Ref<SceneObject> Door;
        Vector3 DoorOpened; // Local Euler angles.
        Vector3 DoorClosed;

        // Running state.
        Ref<PlayerInteraction> Player; // From the start of getting in to the end of getting out.
        bool PlayerSitting = false;    // In between.
        bool Exiting = false;
        bool ForcedExiting = false;
        RoutineHandle EnteringExitingProcedure;
        RoutineHandle LerpDoorAnimation;
    };

    SceneEvent<> OnPlayerEntering;
    SceneEvent<> OnPlayerEntered;
    SceneEvent<> OnPlayerExit;
    SceneEvent<> OnBotEntering;
    SceneEvent<> OnBotEntered;
    SceneEvent<> OnBotExit;

    // Asking for the seat of a sitting driver drags him out. A refused request changes nothing. Forced: the short way
    // in of one who has dragged the driver out.
    void RequestEntering(int seatID, PlayerInteraction& player, bool forcedEnter = false, bool instant = false);
    // Only for one who sits. Forced: he is dragged out.
    void RequestExiting(PlayerInteraction& player, bool forcedExit);
    void RequesExitingAll();
    void ExitingInstant(PlayerInteraction& player);
    // -1 for one who has none.
    int GetSeatIDPlayer(const PlayerInteraction& player) const;
    bool IsDriverSeatTaken() const { return !seats.empty() && seats.front().Player; }
    // Also while he is getting in.
    bool isPlayerInside() const;

    SceneObject& Body() const override { return Object(); }
    Vector3 PlaceToStepOut(const PlayerInteraction& occupant) const override;
    void Release(PlayerInteraction& occupant) override { ExitingInstant(occupant); }
    SceneObject* HintAnchor() const override { return Object().Find("indicator hint arrow anchor"); }

    void EnableCarForDriver(bool canDrive);
    void LockVehicle() { isLocked = true; }
    void UnlockVehicle();
    bool IsLocked() const { return isLocked || isLockedNoBought; }
    void StopRadio();
    // Makes a physics car of its own of it, once. If it slept below a traffic car, it takes that one's place and
    // driver.
    void InitializedAutonomousVehicle();

    void OnWake() override;
    void OnStart() override;

    std::vector<Seat> seats; // The driver's first.
    float EnterAnimationDuration = 1;
    float EnterAnimationShortenedDuration = 0.5f;
    float KickOutAnimationDuration = 4.9f;
    Ref<ButtonVehicle> buttonVehicle;
    Ref<SceneObject> cameraTargetPoint;
    Ref<AudioClip> openDoorSound;
    Ref<AudioClip> closeDoorSound;
    bool isLocked = false;                // By the level.
    std::vector<Ref<PlayerAI>> aiPlayers; // Seated at the start, each in the seat of its index.

    // Running state.
    bool AI = false;               // A bot has the driver's seat.
    bool isLockedNoBought = false; // By the garage.
    bool wasUsed = false;

private:
    void TakeOverFrom(TrafficCar& trafficCar);
    bool MayEnter(int seatID, const PlayerInteraction& player, bool forcedEnter) const;
    void DragOut(Seat& seat, PlayerInteraction& thief);
    void TakeSeat(Seat& seat, PlayerInteraction& player, bool forcedEnter, bool instant);
    Routine SitDown(Seat* seat, float seconds);
    void Settle(Seat& seat);
    void LetBotDrive(bool drives);
    void RiseFrom(Seat& seat);
    Routine StepOut(Seat* seat, float seconds);
    void FinishExit(Seat& seat);
    static void Free(Seat& seat);

    void MoveDoor(Seat& seat, Routine motion);
    Routine OpenDoor(const Seat* seat, float delay);
    Routine CloseDoor(const Seat* seat, float delay);
    Routine OpenAndCloseDoor(const Seat* seat, float seconds);
    void PlayDoorSound(const Ref<AudioClip>& clip) const;

    Ref<CarController> car;
    Ref<SceneObject> radio;
    bool isInitalized = false;
};
