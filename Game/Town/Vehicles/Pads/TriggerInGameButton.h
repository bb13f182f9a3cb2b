#pragma once

#include "Game/Base/Names.h"

#include <optional>

namespace Engine {
class WorldLabel;
}
class VehicleDriver;
class VehicleParameter;

// A pad on the floor, pressed by standing on it for two seconds, on foot or in another job vehicle.
class TriggerInGameButton final : public Component {
public:
    enum class ButtonType { GetInVehicle, BuyButton, ButtonPressEvent };

    // The progress of one physics step.
    static constexpr float ButtonStep = Clock::PhysicsStep * 0.5f;

    // Adds a step to the shared progress. True when that completes a press.
    static bool ButtonPressedProgress();
    bool IsPlayer(const Collider& collider) const;

    void ButtonState(bool isActive);
    void SetBlockButton(float seconds) { blockButtonTime = seconds; }
    void ButtonPressEvent();
    void GetInVehicle();
    // Pays one instalment; standing on, he has paid the whole price in six seconds.
    void BuyVehicle();
    void RemainingPriceUpdate() const;
    void DropPurchaseFunds() const;

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    SceneEvent<> OnButtonPressed;
    SceneEvent<> OnVehicleSold; // By the last instalment.
    LayerMask triggerLayer;
    ButtonType buttonType = ButtonType::GetInVehicle;
    Ref<VehicleDriver> vehicleDriver; // Found above the pad when it is not set.
    Ref<SceneObject> container;       // What is seen of it.
    Ref<Engine::WorldLabel> remainingPrice;
    Ref<SceneObject> iconMoney;
    bool isButtonActive = true;
    float blockButtonTime = 0; // Seconds for which it ignores the player.

private:
    // None for a vehicle that is owned, or that the catalogue does not know.
    const VehicleParameter* ForSale() const;

    // None once he has moved and stopped, or is some metres off. His way may lead over the pad, or the machine may roll
    // it under him, and neither must seat him again.
    std::optional<Vector3> steppedOutAt;
    double lastTimeTriggered = -1; // Game time of a physics step.
    bool isStoodOn = false;
};
