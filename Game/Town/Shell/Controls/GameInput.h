#pragma once

#include "Game/Base/Names.h"

class ICanBeTapped;

// The state of all controls, as the on-screen controls and the desktop's keys write it and everybody reads it. One in
// the game scene.
class GameInput final : public Component {
public:
    static constexpr int CallOrder = -90; // After those who write the controls, before those who read them.

    static inline Ref<GameInput> Ins;
    static Event<>& OnStartShootingEvent();
    static Event<>& OnStopShootingEvent();
    static Event<bool>& OnGetOutButtonStateChanged();

    // No window, menu or text field stands between the player and the game.
    static bool IsPlayerInControl();
    // The button that floats in the world there, in sight of the active camera. None in a title without such buttons.
    static ICanBeTapped* ButtonAt(Vector2 screenPoint);

    void ChangeSteerValue(float value) { steerValue = value; }
    void ChangeIsSteeringWheelHold(bool value) { isSteeringWheelHold = value; }
    void ChangeBrakingForceInput(float value) { brakingForceInput = value; }
    void ChangeGearInput(int value) { gear = value; }
    void ChangeFullScreenLookInput(Vector2 value) { lookDirection = value; }
    // Each component is held in [-1, 1]: x turns, y walks.
    void ChangelMoveInput(Vector2 value);
    // Raises the start or stop event when it changes.
    void ChangelAimInput(bool value);
    void ChangelWeaponWheelInput(bool value) { weaponWheel = value; }
    void ChangeHandcuffInput(bool value);
    // The player leaves his vehicle, whatever the value.
    void ChangeGetOUTInput(bool value);
    void BeatButtonDown() { isBeatButtonHold = true; }
    void BeatButtonUp() { isBeatButtonHold = false; }
    // For buttons, which tell whether they are held.
    void ChangeBeatInput(bool isHeld) { isBeatButtonHold = isHeld; }
    void ChangeBrakeInput(bool isHeld) { brakingForceInput = isHeld ? 1 : 0; }

    // Lets go of everything that a covered control could no longer release.
    void ReleaseControls();
    bool isMovingInput() const { return moveDirection.SquaredLength() >= 1e-10f; }

    void OnWake() override;
    void OnUpdate() override;

    float steerValue = 0;
    bool isSteeringWheelHold = false;
    float brakingForceInput = 0;
    bool isBeatButtonHold = false;
    int gear = 0;
    Vector2 lookDirection;
    Vector2 moveDirection;
    bool aim = false;
    bool weaponWheel = false;
    bool tryHandcuff = false;
    bool getOUT = false;
    Ref<SceneObject> gameplayWindow;

private:
    static void Tap(Vector2 screenPoint, const SceneObject* control);

    bool wasGameplayWindowActive = false;
};
