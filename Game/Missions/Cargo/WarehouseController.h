#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/Cargo/Pace.h"

// During a building mission, fills the trucks in its trigger with building materials. One in a world.
class WarehouseController final : public Component {
public:
    static inline Ref<WarehouseController> Ins;

    static bool IsTransportConstructionMaterialsMission();
    // Where a truck should stand.
    Vector3 TargetPosition() const { return parkingZone ? parkingZone->Position() : Object().Position(); }

    void OnWake() override { Ins = this; }
    void OnStart() override;
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnVehicleLoadedEvent;  // A truck has become full.
    SceneEvent<> OnVehicleEnteredEvent; // At each step for a truck with room and without rubble, in any mission.
    LayerMask triggerLayerMask;
    float loadInterval = 0.1f;           // Seconds of game time.
    int allowedWarehouseFromMission = 2; // From this one on the parking zone is shown; in later worlds always.
    Ref<SceneObject> parkingZone;
    Ref<SceneObject> warehouseHighlight;

private:
    void UpdateParkingZone();

    Pace pace;
};
