/*
 * Fills trucks that stand in the trigger with building materials, step by step, while the
 * construction job is live. Outside that job a truck still moves the camera and raises the entered
 * event, but gets no cargo. Apart from this, a repeating call keeps the parking zone's visibility
 * in line with the current mission.
 */
#include "Game/Missions/Cargo/WarehouseController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

namespace {

constexpr float CameraHeight = 20;
constexpr float ZoneInterval = 1;

} // namespace

bool WarehouseController::IsTransportConstructionMaterialsMission()
{
    return MissionController::IsJobLive(MissionTypes::TransportConstructionMaterials);
}

void WarehouseController::OnStart()
{
    CallLater(&WarehouseController::UpdateParkingZone, ZoneInterval, ZoneInterval);
}

void WarehouseController::UpdateParkingZone()
{
    // Without a mission controller the zone stays as it is. It is asked again at each call, so a
    // change of mission shows up without an event.
    if (const auto& missions = MissionController::Ins)
        SetActive(
            parkingZone, missions->CurrentMission() >= allowedWarehouseFromMission || MissionController::IsNextLevel());
}

void WarehouseController::OnTriggerStay(Collider& other)
{
    auto* truck = TransportingVehicleController::Of(other, triggerLayerMask);
    // The order matters: a truck that is full does not use up a step of the pace.
    if (!truck || truck->IsFull() || !pace.TryStep(Clock::Time(), loadInterval)
        || truck->IsAnyCargo(CargoKinds::Rubble))
        return;
    if (IsTransportConstructionMaterialsMission())
        truck->LoadCargo(CargoKinds::BuildingMaterials, truck->NextLoadSize());
    CameraFollow::ForceMinHeight(1, CameraHeight);
    // The truck had room at the check above, so it can only be full here through this very load.
    // The next step turns it away, and the event is raised once for each filling.
    if (truck->IsFull()) {
        SetActive(warehouseHighlight, false);
        OnVehicleLoadedEvent.Raise();
    }
    OnVehicleEnteredEvent.Raise();
}

void DescribeWarehouseController(Engine::Types& types)
{
    using Warehouse = WarehouseController;
    types.Add<Warehouse>("WarehouseController")
        .Base<Component>()
        .Field("OnVehicleLoadedEvent", &Warehouse::OnVehicleLoadedEvent)
        .Field("OnVehicleEnteredEvent", &Warehouse::OnVehicleEnteredEvent)
        .Field("triggerLayerMask", &Warehouse::triggerLayerMask)
        .Field("loadInterval", &Warehouse::loadInterval)
        .Field("allowedWarehouseFromMission", &Warehouse::allowedWarehouseFromMission)
        .Field("parkingZone", &Warehouse::parkingZone)
        .Field("warehouseHighlight", &Warehouse::warehouseHighlight);
}
