/*
 * Moves rubble or ore from the building on this object into a truck in the trigger, one load at a
 * time, while one of the two hauling jobs is live. OnTriggerStay decides whether a load is due and
 * possible, and Load makes the transfer.
 */
#include "Game/Missions/Cargo/TransportingLoadingMaterialsTrigger.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

bool TransportingLoadingMaterialsTrigger::IsTransportRubbleMission()
{
    return MissionController::IsJobLive(MissionTypes::TransportRubble)
        || MissionController::IsJobLive(MissionTypes::TransportOre);
}

void TransportingLoadingMaterialsTrigger::OnTriggerStay(Collider& other)
{
    auto* truck = TransportingVehicleController::Of(other, triggerLayerMask);
    // The pace is asked last, so that a full truck or some other body uses up no step. All trucks
    // in this trigger share it.
    if (!truck || truck->IsFull() || !pace.TryStep(Clock::Time(), loadingInterval))
        return;
    if ((materialName != CargoKinds::Rubble && materialName != CargoKinds::GoldOre) || !IsTransportRubbleMission())
        return;
    // Must come before the compatibility check below, which is to judge the truck without these
    // materials.
    truck->ClearCargo(CargoKinds::BuildingMaterials);
    auto* building = Object().GetComponent<DemolitionBuilding>();
    // What the building hands out is gone, so it must not be asked for a truck that would refuse it.
    if (building && building->CanGetRubble() && building->LeftRubbleSize > 0 && truck->CargoCompatibility(materialName))
        Load(*truck, *building);
}

void TransportingLoadingMaterialsTrigger::Load(TransportingVehicleController& truck, DemolitionBuilding& building) const
{
    truck.LoadCargo(materialName, building.GetRubble(truck.NextLoadSize()));
    truck.rubbleSource = building.Object();
    // The room left is read after the load above: a truck with room for 10 that got the building's
    // last 4 is given 6 more.
    if (building.AllRubbleTaken())
        truck.LoadCargo(materialName, truck.LeftEmptyCargoSize());
}

void DescribeTransportingLoadingMaterialsTrigger(Engine::Types& types)
{
    using Zone = TransportingLoadingMaterialsTrigger;
    types.Add<Zone>("TransportingLoadingMaterialsTrigger")
        .Base<Component>()
        .Field("materialName", &Zone::materialName)
        .Field("triggerLayerMask", &Zone::triggerLayerMask)
        .Field("loadingInterval", &Zone::loadingInterval);
}
