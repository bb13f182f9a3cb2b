#include "Game/Missions/Hints/HintController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Hints/MissionHighlights.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Hints/ZoneMarkers.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"

namespace {

constexpr int CaterpillarMission = 3;

using Fleet = VehiclesController;

bool IsOfKind(const VehicleDriver* vehicle, bool VehicleStats::* kind)
{
    return vehicle && vehicle->vehicleStats && vehicle->vehicleStats.Get()->*kind;
}

// None when the one that he drives will do, or the job needs no vehicle.
VehicleDriver* NeededVehicle(const Job* job, const VehicleDriver* driven)
{
    return job && Fleet::Instance && !IsOfKind(driven, job->machine) ? Fleet::Instance->Best(job->machine) : nullptr;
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

Vector3 FromPlayerTo(Vector3 place)
{
    return place - Player::Instance->Object().Position();
}

// He owns it, or has the money for it.
bool IsWithinReach(const VehicleStats* machine)
{
    return machine && (machine->IsUnlocked() || machine->vehicleParameter->RemainingPrice() <= Wallet::MoneyAmount());
}

Vector3 PadOf(const VehicleDriver& machine)
{
    return (machine.inGameButtonHighlight ? *machine.inGameButtonHighlight : machine.Object()).Position();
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
        const Job* job = Job::Find(live->missionType);
        const Direction next = driven ? GuideDriver(job, *driven) : GuideOnFoot(job);
        direction = next.value_or(direction);
    } else {
        LightOnlyPadOf(nullptr);
        LightOnly(Zone::None);
    }
    if (missions->CurrentMission() == CaterpillarMission)
        direction = GuideToCaterpillar().value_or(direction);
    return direction.Normalized();
}

HintController::Direction HintController::GuideOnFoot(const Job* job)
{
    const VehicleDriver* needed = NeededVehicle(job, nullptr);
    LightOnlyPadOf(needed);
    if (!needed)
        return std::nullopt;
    DisableZoneHighlights();
    return FromPlayerTo(MissionPath::NextTowards(PadOf(*needed)));
}

HintController::Direction HintController::GuideDriver(const Job* job, const VehicleDriver& vehicle)
{
    const VehicleDriver* needed = NeededVehicle(job, &vehicle);
    LightOnlyPadOf(needed);
    if (needed) {
        DisableZoneHighlights();
        return FromPlayerTo(PadOf(*needed));
    }
    return job ? job->guide(vehicle) : std::nullopt;
}

HintController::Direction HintController::GuideToCaterpillar() const
{
    const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver();
    if (!caterpillarBulldozerHighlight || IsOfKind(driven, &VehicleStats::isDemolitionVehicle)
        || !IsWithinReach(caterpillarBulldozerHighlight->GetComponentInParents<VehicleStats>()))
        return std::nullopt;
    LightOnlyPadOf(nullptr);
    caterpillarBulldozerHighlight->SetActive(true);
    return FromPlayerTo(caterpillarBulldozerHighlight->Position());
}

void DescribeHintController(Engine::Types& types)
{
    types.Add<HintController>("HintController")
        .Base<Component>()
        .Field("caterpillarBulldozerHighlight", &HintController::caterpillarBulldozerHighlight);
}
