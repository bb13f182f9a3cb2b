/*
 * Gathers the vehicles of the level into one list and answers every question by walking through
 * it. The list is filled on waking, again on start and once more a second later, so answers given
 * early may lack a vehicle. Each walk checks its entries, since a vehicle can be gone by then.
 * Best leaves the judging of a single vehicle to Rate and only compares the results.
 */
#include "Game/Town/Vehicles/Machines/VehiclesController.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include <optional>

namespace {

// None for a vehicle that is out of the question.
std::optional<float> Rate(const VehicleStats& stats, bool VehicleStats::* kind)
{
    if (!(stats.*kind))
        return std::nullopt;
    // Comes before the check of ownership, so that a roller need not be unlocked. All rollers rate
    // the same.
    if (kind == &VehicleStats::isCompactorVehicle)
        return 0.0f;
    const SceneObject& machine = stats.Object();
    if (!stats.IsUnlocked())
        return std::nullopt;
    // Trucks are compared by the size of their hold, all remaining kinds by the damage of their
    // tool. One without the component is out.
    if (kind == &VehicleStats::isTransportVehicle) {
        const auto* hold = machine.IsActiveInTree() ? machine.GetComponent<TransportingVehicleController>() : nullptr;
        return hold ? std::optional(hold->MaxCargoSize()) : std::nullopt;
    }
    const auto* tool = machine.GetComponent<DemolitionVehicleController>();
    return tool ? std::optional(tool->baseDps) : std::nullopt;
}

} // namespace

void VehiclesController::OnWake()
{
    Instance = this;
    ILevelVehicles::Ins = this;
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
        // The search of the whole scene also meets vehicles below this object, which are in the
        // list already.
        if (!vehicle->Object().IsBelow(Object()))
            found.push_back(vehicle);
    }
    // Replaces the old list, so loading again never doubles an entry.
    vehiclesDrivers.assign(found.begin(), found.end());
}

std::vector<VehicleParameter*> VehiclesController::VehicleRecords() const
{
    std::vector<VehicleParameter*> records;
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        // A vehicle without stats is skipped, but stats without a record still add their empty
        // reference, so callers must expect null.
        if (vehicle && vehicle->vehicleStats)
            records.push_back(vehicle->vehicleStats->vehicleParameter.Get());
    }
    return records;
}

VehicleDriver* VehiclesController::GetCurrentVehicle() const
{
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        if (vehicle && vehicle->isDriverInside())
            return vehicle.Get();
    }
    return nullptr;
}

VehicleDriver* VehiclesController::GetVehicleDriver(std::string_view name) const
{
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        // Any part of the name will do, in the same case: "Truck" also finds "BigTruck" if that
        // comes first. An empty text matches the first vehicle.
        if (vehicle && vehicle->Object().Name().find(name) != std::string::npos)
            return vehicle.Get();
    }
    return nullptr;
}

// Asks the object, since a vehicle that was never switched on has not looked for its parts.
VehicleDriver* VehiclesController::Best(bool VehicleStats::* kind) const
{
    VehicleDriver* best = nullptr;
    std::optional<float> highest;
    for (const Ref<VehicleDriver>& vehicle : vehiclesDrivers) {
        const auto* stats = vehicle ? vehicle->Object().GetComponent<VehicleStats>() : nullptr;
        const std::optional<float> rating = stats ? Rate(*stats, kind) : std::nullopt;
        // An empty optional is less than any value, so the first rating always wins, even 0.
        // Ratings of 10, 30 and 30 choose the last.
        if (rating && rating >= highest) {
            best = vehicle.Get();
            highest = rating;
        }
    }
    return best;
}

void DescribeVehiclesController(Engine::Types& types)
{
    types.Add<VehiclesController>("VehiclesController")
        .Base<Component>()
        .Operation("LoadVehiclesFromLevel", &VehiclesController::LoadVehiclesFromLevel);
}
