/*
 * Ties each type of mission to the machine that does it, to its source of progress and to a
 * function that says where that machine goes next. Job::Find picks the row from the table, and
 * CanBeDoneWith reads the flag that the row names. The functions for the next place also light the
 * markers on the way, and return nothing when they have no place of their own to name.
 */
#include "Game/Missions/Job.h"

#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Hints/MissionHighlights.h"
#include "Game/Missions/Hints/ZoneMarkers.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include <algorithm>

namespace {

using Place = std::optional<Vector3>;
using Hold = TransportingVehicleController;

MissionProgressInterface* Building()
{
    return DemolitionBuilding::CurrentDemolitionBuilding.Get();
}

MissionProgressInterface* Construction()
{
    return ConstructionBuildingController::CurrentConstruction.Get();
}

Place ToGoal(const VehicleDriver&)
{
    return std::nullopt;
}

Place ToBuilding(const VehicleDriver&)
{
    LightOnly(Zone::Site);
    return std::nullopt;
}

Place ToGround(const VehicleDriver& vehicle)
{
    const MissionDetails* live = MissionController::Ins ? MissionController::Ins->GetCurrentMissionDetails() : nullptr;
    // In the test below ShowCurrentHighlight has to stand before the site, because it also lights
    // the current marker. The other way round it would be skipped whenever the mission has a site.
    const SceneObject* site = live ? live->missionProgressInterface.Get() : nullptr;
    // A site of its own has its own markers. The building next door is another job.
    LightOnly(MissionHighlights::ShowCurrentHighlight() || site ? Zone::None : Zone::Site);
    const auto* area = site ? site->GetComponent<ClearAreaController>() : nullptr;
    return area ? Place(area->NextPlaceFor(vehicle.Object())) : std::nullopt;
}

// Ore counts as rubble here: the last load of a deposit may not fill the truck either.
bool HasAllThereIs(const Hold& hold)
{
    // An empty truck does not count, or it would be sent to the shredder with nothing once the
    // rubble is gone. The source has to carry a DemolitionBuilding.
    return hold.hasCargo() && hold.rubbleSource
        && hold.rubbleSource->GetComponent<DemolitionBuilding>()->AllRubbleTaken();
}

Place ToShredderAndBack(const VehicleDriver& vehicle)
{
    const Hold* hold = vehicle.transportingVehicleController.Get();
    if (!hold)
        return std::nullopt;
    if ((hold->IsFull() || HasAllThereIs(*hold)) && DestroyingMachineController::Ins) {
        LightOnly(Zone::Shredder);
        return DestroyingMachineController::Ins->TargetPosition();
    }
    // A truck that is partly loaded leaves the markers alone. So the site stays lit until it is
    // full, and the shredder until it is empty.
    if (hold->IsEmpty())
        LightOnly(Zone::Site);
    return std::nullopt;
}

Place ToWarehouseAndBack(const VehicleDriver& vehicle)
{
    const Hold* hold = vehicle.transportingVehicleController.Get();
    // Here the full truck needs no place of its own, while one with room left is sent to the
    // warehouse, even if it is partly loaded. During building it is not sent there, and the
    // markers stay as they are.
    if (!hold || hold->IsFull() || ConstructionBuildingController::BuildingInProgress() || !WarehouseController::Ins)
        return std::nullopt;
    LightOnly(Zone::Warehouse);
    return WarehouseController::Ins->TargetPosition();
}

using Stats = VehicleStats;
using namespace MissionTypes;
// The third entry may be null and has to be tested before it is called. Bulldozer shares its
// progress with Demolition but has its own way of finding the next place. A second row of the same
// type would never be found.
constexpr Job Jobs[] = {
    {Demolition, &Stats::isDemolitionVehicle, &Building, &ToBuilding},
    {Bulldozer, &Stats::isBulldozerVehicle, &Building, &ToGround},
    {Mining, &Stats::isMiningVehicle, nullptr, &ToBuilding},
    {TransportRubble, &Stats::isTransportVehicle, nullptr, &ToShredderAndBack},
    {TransportOre, &Stats::isTransportVehicle, nullptr, &ToShredderAndBack},
    {TransportConstructionMaterials, &Stats::isTransportVehicle, &Construction, &ToWarehouseAndBack},
    {RoadRoller, &Stats::isCompactorVehicle, nullptr, &ToGoal},
};

} // namespace

// Null for a type that is not in the table, which callers must expect. The row found is static and
// may be kept.
const Job* Job::Find(std::string_view type)
{
    const auto* job = std::ranges::find(Jobs, type, &Job::type);
    return job == std::end(Jobs) ? nullptr : job;
}

// The row holds a pointer to a member, which is applied to this vehicle's stats: for TransportOre
// it reads isTransportVehicle. No vehicle, or one without stats, gives false.
bool Job::CanBeDoneWith(const VehicleDriver* vehicle) const
{
    return vehicle && vehicle->vehicleStats && vehicle->vehicleStats.Get()->*machine;
}
