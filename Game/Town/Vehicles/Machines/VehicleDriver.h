#pragma once

#include "Game/Town/Shell/Cameras/CameraParameters.h"
#include "Game/Town/Vehicles/Machines/WayBack.h"
#include "Game/Town/Vehicles/Seats/IRide.h"

class DemolitionVehicleController;
class TransportingVehicleController;
class VehicleController;
class VehicleStats;

// On the root of a job vehicle: seats the player and passes his controls to the VehicleController. Left alone, the
// vehicle freezes where it stands after a few seconds. One that is stuck gets back to where it could drive, since its
// driver may not be allowed to leave it.
class VehicleDriver final : public Component, public IRide {
public:
    // The one that the player drives; none on foot.
    static VehicleDriver* CurrentVehicleDriver();

    // The collider's body is the player's, or a job vehicle with him inside.
    static bool IsPlayer(const Collider& collider);
    // On the collider's object or above it.
    static VehicleDriver* GetVehicleDriver(const Collider* collider);

    // From wherever he is. A job vehicle that he leaves for it goes back to where it began.
    void TakePlayer();
    // The vehicle's half of PlayerInteraction::GetInVehicle, which is what others call.
    void DriverEnter(PlayerInteraction& occupant);
    // Beside the vehicle.
    void DriverExit();

    SceneObject& Body() const override { return Object(); }
    // To the left; where that is barred to the right, behind or ahead, and at last on the roof.
    Vector3 PlaceToStepOut(const PlayerInteraction& occupant) const override;
    void Release(PlayerInteraction& occupant) override;
    SceneObject* HintAnchor() const override { return indicatorHintParent.Get(); }

    // Back to where it stood when the level began, frozen.
    void SetStartingPosition();
    // Where it stands now becomes that place.
    void RecordStartingPosition();
    // Frozen there.
    void SetPositionAndRotation(Vector3 position, const Quaternion& rotation);
    void EnableKinematic();
    void DisableKinematic();
    // For so many seconds from now.
    void IncreaseDrag(float dragAmount, float angularDragAmount, float duration);
    void ResetDrag();

    // Kilometres an hour; below 0 backwards.
    float CurrentSpeed() const;
    bool isDriverInside() const { return static_cast<bool>(driver); }
    bool IsThrottle() const;
    bool IsBraking() const;

    void SetVolume();
    void ChangeEngineMaxPower();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact& contact) override;

    SceneEvent<> OnDriverEnterEvent;
    SceneEvent<> OnDriverExitEvent;
    Ref<SceneObject> driverSeat;          // The top of the cushion.
    Ref<SceneObject> indicatorHintParent; // Carries the hint arrow while he drives.
    Ref<SceneObject> inGameButtonHighlight;
    CameraParameters cameraParameters;
    Ref<RigidBody> rigid; // These two are found on the object when they are not set.
    Ref<VehicleStats> vehicleStats;

    // Running state.
    Ref<PlayerInteraction> driver;
    Ref<VehicleController> vehicleController;
    Ref<TransportingVehicleController> transportingVehicleController; // None without a hold.
    Ref<DemolitionVehicleController> demolitionVehicleController;     // None without a tool.
    Vector3 vehicleStartingPosition;
    Quaternion vehicleStartingRotation;

private:
    void ChangeOccupant(PlayerInteraction* occupant);
    void ReturnToStart();
    void CloseDoor();

    float initMaxPower = 0;
    double lastBump = 0; // Game time.
    WayBack wayBack;
};
