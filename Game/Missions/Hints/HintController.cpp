#include "Game/Missions/Hints/HintController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/TransportingVehicleController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Hints/MissionHighlights.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"

#include <algorithm>

namespace {

constexpr int CaterpillarMission = 3;

struct Job {
    std::string_view type;
    bool VehicleStats::* kind;
    VehicleDriver* (VehiclesController::*best)() const;
};

using Fleet = VehiclesController;
constexpr Job Jobs[] = {
    {MissionTypes::Bulldozer, &VehicleStats::isBulldozerVehicle, &Fleet::GetUnlockedBulldozerVehicle},
    {MissionTypes::Demolition, &VehicleStats::isDemolitionVehicle, &Fleet::GetUnlockedDemolitionVehicle},
    {MissionTypes::Mining, &VehicleStats::isMiningVehicle, &Fleet::GetUnlockedMiningVehicle},
    {MissionTypes::RoadRoller, &VehicleStats::isCompactorVehicle, &Fleet::GetUnlockedRoadrollerVehicle},
    {MissionTypes::TransportRubble, &VehicleStats::isTransportVehicle, &Fleet::GetUnlockedTransportVehicle},
    {MissionTypes::TransportOre, &VehicleStats::isTransportVehicle, &Fleet::GetUnlockedTransportVehicle},
    {MissionTypes::TransportConstructionMaterials, &VehicleStats::isTransportVehicle,
        &Fleet::GetUnlockedTransportVehicle},
};

bool IsOfKind(const VehicleDriver* vehicle, bool VehicleStats::* kind)
{
    return vehicle && vehicle->vehicleStats && vehicle->vehicleStats.Get()->*kind;
}

// None when the one that he drives will do, or the job needs no vehicle.
VehicleDriver* NeededVehicle(std::string_view type, const VehicleDriver* driven)
{
    const auto* job = std::ranges::find(Jobs, type, &Job::type);
    if (job == std::end(Jobs) || !Fleet::Instance || IsOfKind(driven, job->kind))
        return nullptr;
    return (Fleet::Instance.Get()->*job->best)();
}

void LightOnlyPadOf(const VehicleDriver* needed)
{
    if (!Fleet::Instance)
        return;
    for (const Ref<VehicleDriver>& vehicle : Fleet::Instance->vehiclesDrivers) {
        if (vehicle)
            SetActive(vehicle->inGameButtonHighlight, vehicle.Get() == needed);
    }
}

enum class Zone { None, Site, Shredder, Warehouse };

void LightOnly(Zone zone)
{
    if (WarehouseController::Ins)
        SetActive(WarehouseController::Ins->warehouseHighlight, zone == Zone::Warehouse);
    if (DestroyingMachineController::Ins)
        SetActive(DestroyingMachineController::Ins->destroyingMachineHighlight, zone == Zone::Shredder);
    if (const Ref<DemolitionBuilding>& site = DemolitionBuilding::CurrentDemolitionBuilding)
        zone == Zone::Site ? site->ShowHighlights() : site->HideHighlights();
}

Vector3 FromPlayerTo(const SceneObject& goal)
{
    return goal.Position() - Player::Instance->Object().Position();
}

// Ore counts as rubble here: the last load of a deposit may not fill the truck either.
bool HasAllThereIs(const TransportingVehicleController& hold)
{
    return hold.hasCargo() && hold.rubbleSource && hold.rubbleSource->AllRubbleTaken();
}

std::optional<Vector3> GuideHauler(const TransportingVehicleController& hold)
{
    if ((hold.IsFull() || HasAllThereIs(hold)) && DestroyingMachineController::Ins) {
        LightOnly(Zone::Shredder);
        return DestroyingMachineController::Ins->TargetPosition() - hold.Object().Position();
    }
    if (hold.IsEmpty())
        LightOnly(Zone::Site);
    return std::nullopt;
}

std::optional<Vector3> GuideBuilder(const TransportingVehicleController& hold)
{
    if (hold.IsFull() || ConstructionBuildingController::BuildingInProgress() || !WarehouseController::Ins)
        return std::nullopt;
    LightOnly(Zone::Warehouse);
    return WarehouseController::Ins->TargetPosition() - hold.Object().Position();
}

} // namespace

void HintController::DisableZoneHighlights()
{
    LightOnly(Zone::None);
    MissionHighlights::DisableHighlights();
}

Vector3 HintController::CalculateDirection() const
{
    Vector3 direction = MissionPath::indicatorDirection();
    const Ref<MissionController>& missions = MissionController::Ins;
    if (!missions || !Player::Instance)
        return direction;

    if (const MissionDetails* live =
            missions->IsMissionInitialized() ? missions->GetCurrentMissionDetails() : nullptr) {
        const VehicleDriver* driven = Fleet::Instance ? Fleet::Instance->GetCurrentVehicle() : nullptr;
        const Direction next = driven ? GuideDriver(live->missionType, *driven) : GuideOnFoot(live->missionType);
        direction = next.value_or(direction);
    } else {
        LightOnly(Zone::None);
    }
    if (missions->CurrentMission() == CaterpillarMission)
        direction = GuideToCaterpillar().value_or(direction);
    return direction.Normalized();
}

HintController::Direction HintController::GuideOnFoot(std::string_view job)
{
    const VehicleDriver* needed = NeededVehicle(job, nullptr);
    LightOnlyPadOf(needed);
    if (!needed)
        return std::nullopt;
    DisableZoneHighlights();
    return FromPlayerTo(needed->inGameButtonHighlight ? *needed->inGameButtonHighlight : needed->Object());
}

HintController::Direction HintController::GuideDriver(std::string_view job, const VehicleDriver& vehicle)
{
    const VehicleDriver* needed = NeededVehicle(job, &vehicle);
    LightOnlyPadOf(needed);
    if (needed) {
        DisableZoneHighlights();
        return FromPlayerTo(needed->Object());
    }
    const Ref<TransportingVehicleController>& hold = vehicle.transportingVehicleController;
    if (job == MissionTypes::Bulldozer)
        LightOnly(MissionHighlights::ShowCurrentHighlight() ? Zone::None : Zone::Site);
    else if (job == MissionTypes::Demolition || job == MissionTypes::Mining)
        LightOnly(Zone::Site);
    else if (hold && (job == MissionTypes::TransportRubble || job == MissionTypes::TransportOre))
        return GuideHauler(*hold);
    else if (hold && job == MissionTypes::TransportConstructionMaterials)
        return GuideBuilder(*hold);
    return std::nullopt;
}

HintController::Direction HintController::GuideToCaterpillar() const
{
    const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver.Get();
    if (!caterpillarBulldozerHighlight || IsOfKind(driven, &VehicleStats::isDemolitionVehicle))
        return std::nullopt;
    LightOnlyPadOf(nullptr);
    caterpillarBulldozerHighlight->SetActive(true);
    return FromPlayerTo(*caterpillarBulldozerHighlight);
}

void DescribeHintController(Engine::Types& types)
{
    types.Add<HintController>("HintController")
        .Base<Component>()
        .Field("caterpillarBulldozerHighlight", &HintController::caterpillarBulldozerHighlight);
}
