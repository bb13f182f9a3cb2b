#pragma once

#include "Game/Base/GameLayers.h"
#include "Game/Base/Names.h"

class CarController;

// A trigger volume that moves a mission on when the player enters or leaves it. With neither isPlayer nor
// checkIfPlayerInVehicle it takes anything of its layers, but then only raises the immediate events and saves.
class TriggerGame final : public Component {
public:
    // On foot, or any part of an arcade car in which he sits. A job vehicle is neither.
    static bool IsPlayer(const SceneObject& object);
    static bool IsPlayerInVehicle(const SceneObject& object);
    // On the object or above it.
    static CarController* GetCarController(const SceneObject& node);
    // It counts him at the wheel of this car.
    bool IsDriverWelcome(const SceneObject& carPart) const;

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnDisabled() override;

    SceneEvent<> EnterEvent;
    SceneEvent<> EnterEventWithDelay; // The delayed ones come also when the trigger was switched off meanwhile.
    SceneEvent<> ExitEvent;
    SceneEvent<> ExitEventWithDelay;
    LayerMask layerMask = LayerMask::Of({GameLayers::Player, GameLayers::Vehicles});
    float eventDelay = 1; // Seconds.
    bool isPlayer = false;
    bool checkIfPlayerInVehicle = false; // Without meaning beside isPlayer.
    Ref<SceneObject> onlyCar;            // Then no other car counts. May be none.
    Ref<SceneObject> saveNameObject;     // The save point at which he begins again from then on.
    bool onlyOnce = true;                // Entering uses it up, so that it never sees him leave.

    bool changeCar = false; // The car that touches it gets the two values below.
    float maxKmh = 150;
    float torque = 500;

    // Only with checkIfPlayerInVehicle.
    bool showTutorialHandMovingOutVehicleButton = false;
    bool forceTutorialOutVehicleButton = false; // Even to one who has used that button before.
    bool getOutCarAndLock = false;

    bool called = false;

private:
    using Delayed = void (TriggerGame::*)();

    void Touch(const Collider& other, SceneEvent<>& immediate, Delayed delayed);
    void Accept(const SceneObject& visitor, SceneEvent<>& immediate, Delayed delayed);
    void MarkCalled();
    void PointAtGetOutButton() const;
    void RaiseDelayedEnter() { EnterEventWithDelay.Raise(); }
    void RaiseDelayedExit() { ExitEventWithDelay.Raise(); }
};
