#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/Cargo/Pace.h"

#include <string>

class DemolitionBuilding;
class TransportingVehicleController;

// On the object of a DemolitionBuilding: during a hauling mission, fills the trucks in its trigger with what has
// fallen. The last load always leaves a truck full.
class TransportingLoadingMaterialsTrigger final : public Component {
public:
    static bool IsTransportRubbleMission();

    void OnTriggerStay(Collider& other) override;

    std::string materialName; // Rubble or ore, of CargoKinds.
    LayerMask triggerLayerMask;
    float loadingInterval = 0.1f; // Seconds of game time.

private:
    void Load(TransportingVehicleController& truck, DemolitionBuilding& building) const;

    Pace pace;
};
