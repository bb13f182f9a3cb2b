#pragma once

#include "Game/Base/Economy/VehicleParameter.h"

// Beside a VehicleDriver: whether the player owns the vehicle, which jobs it can do, and which of its pads is out.
class VehicleStats final : public Component {
public:
    static constexpr float HighestLevel = 200;

    // Of the upgrades, from 1 to the highest.
    static float EngineLevel();
    static float LoadoutLevel();

    // By the name of its object.
    bool IsUnlocked() const;
    void UpdateButtonsView() const;
    // After a driver has stepped out they may be on another side.
    void PlacePadsAsUsual() const;

    void OnWake() override;
    void OnEnabled() override { StartRoutine(KeepButtons()); }
    void OnStart() override;
    void OnDisabled() override { StopRoutines(); }

    Ref<VehicleParameter> vehicleParameter;
    Ref<SceneObject> vehicleButtons; // Holds the two below, and stands on an object that holds all of the pads.
    Ref<SceneObject> getInButton;
    Ref<SceneObject> buyButton;
    Ref<SceneObject> usageIcons; // Seen while nobody drives, and it can be bought or boarded.
    bool forceUnlocked = false;
    int allowVehicleButtonsUponMission = 0;
    Ref<VehicleStats> allowBuyUntilOtherBought; // No pads until that one is unlocked.
    bool isTransportVehicle = false;
    bool isDemolitionVehicle = false;
    bool isBulldozerVehicle = false;
    bool isCompactorVehicle = false;
    bool isMiningVehicle = false;

private:
    Routine KeepButtons();
    bool AreButtonsAllowed() const;
    bool IsPaidFor() const;
    bool IsToBeHad() const;
    SceneObject* Pads() const;
    void PlacePadsFor(Vector3 driver) const;
    void KeepPadsClear() const;

    Vector3 usualPlaceOfPads; // In the vehicle's space.
};
