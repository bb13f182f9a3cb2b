#include "Game/Town/Vehicles/Machines/VehiclesController.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Cargo/TransportingVehicleController.h"
#include "Game/Missions/Demolition/DemolitionVehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"

#include <algorithm>
#include <optional>

namespace {

using Rating = std::optional<float>; // None for a vehicle that is out of the question.

// Asks the object, since a vehicle that was never switched on has not looked for its parts.
VehicleDriver* Best(
    const std::vector<Ref<VehicleDriver>>& vehicles, bool VehicleStats::* kind, Rating (*rate)(const VehicleStats&))
{
    VehicleDriver* best = nullptr;
    Rating highest;
    for (const Ref<VehicleDriver>& vehicle : vehicles) {
        const auto* stats = vehicle ? vehicle->Object().GetComponent<VehicleStats>() : nullptr;
        const Rating rating = stats && stats->*kind ? rate(*stats) : std::nullopt;
        if (rating && rating >= highest) {
            best = vehicle.Get();
            highest = rating;
        }
    }
    return best;
}

Rating ByTool(const VehicleStats& stats)
{
    const auto* tool = stats.Object().GetComponent<DemolitionVehicleController>();
    return tool && stats.IsUnlocked() ? Rating(tool->baseDps) : std::nullopt;
}

Rating ByHold(const VehicleStats& stats)
{
    const auto* hold = stats.Object().GetComponent<TransportingVehicleController>();
    return hold && stats.Object().IsActiveInTree() && stats.IsUnlocked() ? Rating(hold->MaxCargoSize()) : std::nullopt;
}

} // namespace

void VehiclesController::OnWake()
{
    Instance = this;
    LoadVehiclesFromLevel();
}

void VehiclesController::OnStart()
{
    LoadVehiclesFromLevel();
    // For those that are placed late.
    CallLater(&VehiclesController::LoadVehiclesFromLevel, 1);
}

void VehiclesController::LoadVehiclesFromLevel()
{
    std::vector<VehicleDriver*> found = Object().GetComponentsInChildren<VehicleDriver>(true);
    for (VehicleDriver* vehicle : Scenes::FindAll<VehicleDriver>()) {
        if (!vehicle->Object().IsBelow(Object()))
            found.push_back(vehicle);
    }
    vehiclesDrivers.assign(found.begin(), found.end());
}

VehicleDriver* VehiclesController::GetCurrentVehicle() const
{
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        if (vehicle && vehicle->isDriverInside)
            return vehicle.Get();
    }
    return nullptr;
}

VehicleDriver* VehiclesController::GetVehicleDriver(std::string_view name) const
{
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        if (vehicle && vehicle->Object().Name().find(name) != std::string::npos)
            return vehicle.Get();
    }
    return nullptr;
}

VehicleDriver* VehiclesController::GetUnlockedDemolitionVehicle() const
{
    return Best(vehiclesDrivers, &VehicleStats::isDemolitionVehicle, ByTool);
}

VehicleDriver* VehiclesController::GetUnlockedBulldozerVehicle() const
{
    return Best(vehiclesDrivers, &VehicleStats::isBulldozerVehicle, ByTool);
}

VehicleDriver* VehiclesController::GetUnlockedMiningVehicle() const
{
    return Best(vehiclesDrivers, &VehicleStats::isMiningVehicle, ByTool);
}

VehicleDriver* VehiclesController::GetUnlockedTransportVehicle() const
{
    return Best(vehiclesDrivers, &VehicleStats::isTransportVehicle, ByHold);
}

VehicleDriver* VehiclesController::GetUnlockedRoadrollerVehicle() const
{
    return Best(vehiclesDrivers, &VehicleStats::isCompactorVehicle, [](const VehicleStats&) { return Rating(0); });
}

void DescribeVehiclesController(Engine::Types& types)
{
    types.Add<VehiclesController>("VehiclesController")
        .Base<Component>()
        .Operation("LoadVehiclesFromLevel", &VehiclesController::LoadVehiclesFromLevel);
}
