#pragma once

#include "Game/Town/Shell/Controls/ICanBeTapped.h"

namespace Engine {
class WorldLabel;
}
class PlayerInteraction;
class VehicleDriver;
class VehicleSync;

// The sign over a vehicle that offers to get in, or tells that it must be bought first.
class ButtonVehicle final : public Component, public ICanBeTapped {
public:
    enum class ButtonState { None, GetIn, GetOut, Locked };

    // Set by a tutorial to keep all of them out of sight.
    static bool& forceHideGetInButton();
    // The pointing hand has done its work; stored.
    static bool isTutorialHandShowed();
    static void SetIsTutorialHandShowed(bool value);

    // The button of a car that is not bought is Locked, whatever is asked.
    void ChangeState(ButtonState state);
    ButtonState State() const { return buttonState; }
    bool ShowsGetIn() const;
    void OnClick() override;
    void UpdateView();

    void OnWake() override;
    void OnUpdate() override;
    void OnStart() override { ChangeState(ButtonState::None); }

    Ref<VehicleSync> vehicleSync;
    Ref<VehicleDriver> vehicleDriver; // Wins, if there are both.
    Ref<SceneObject> getInButton;
    Ref<SceneObject> getOutButton; // Never shown: the play screen has its own.
    Ref<SceneObject> lockedButton;
    Ref<SceneObject> getInHandTutorial;
    Ref<Engine::WorldLabel> getInKey; // On the sign, for who has keys.
    Ref<SceneObject> getInWheel;      // In its place for who plays by touch.

private:
    void StayInReach();
    void Seat(PlayerInteraction& player);

    ButtonState buttonState = ButtonState::None;
};
