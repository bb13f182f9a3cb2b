/*
 * Chooses where the hint arrow points and keeps the vehicle pads' highlights in step with that.
 * The live mission's job is asked whether the present vehicle will do; if not, the pad of the best
 * one is the goal, else a driver gets the job's next place. An empty place falls back on the
 * mission's own direction. Though const, a query switches markers, so it is more than a read.
 */
#include "Game/Missions/Hints/HintController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Hints/MissionHighlights.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Hints/ZoneMarkers.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"

namespace {

constexpr int CaterpillarMission = 3;

using Fleet = VehiclesController;

// None when the one that he drives will do, or the job needs no vehicle.
VehicleDriver* NeededVehicle(const Job* job, const VehicleDriver* driven)
{
    return job && Fleet::Instance && !job->CanBeDoneWith(driven) ? Fleet::Instance->Best(job->machine) : nullptr;
}

void LightOnlyPadOf(const VehicleDriver* needed)
{
    if (!Fleet::Instance)
        return;
    for (const Ref<VehicleDriver>& vehicle : Fleet::Instance->vehiclesDrivers) {
        // With none needed, all pads go dark. Empty entries are skipped above, so they cannot
        // match the null.
        if (vehicle)
            SetActive(vehicle->inGameButtonHighlight, vehicle.Get() == needed);
    }
}

// He owns it, or has the money for it.
bool IsWithinReach(const VehicleStats* machine)
{
    // The price is what is still left to pay, and an equal sum is enough: 500 left with 500 in the
    // wallet is within reach.
    return machine && (machine->IsUnlocked() || machine->vehicleParameter->RemainingPrice() <= Wallet::MoneyAmount());
}

Vector3 PadOf(const VehicleDriver& machine)
{
    // A machine without a highlight is pointed at directly.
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
    const Ref<MissionController>& missions = MissionController::Ins;
    if (!missions || !Player::Instance)
        return MissionPath::indicatorDirection();

    Place goal;
    if (const MissionDetails* live = MissionController::LiveMission()) {
        const VehicleDriver* driven = Fleet::Instance ? Fleet::Instance->GetCurrentVehicle() : nullptr;
        const Job* job = Job::Find(live->missionType);
        goal = driven ? GoalOfDriver(job, *driven) : GoalOnFoot(job);
    } else {
        // With no live mission both kinds of marker are put out, and the goal stays empty.
        LightOnlyPadOf(nullptr);
        LightOnly(Zone::None);
    }
    // Comes last, so that this pad overrides the goal found above and its lighting replaces what
    // the branches have lit.
    if (const Place pad = missions->CurrentMission() == CaterpillarMission ? Caterpillar() : std::nullopt)
        goal = pad;
    return goal ? MissionPath::DirectionTo(*goal) : MissionPath::indicatorDirection();
}

HintController::Place HintController::GoalOnFoot(const Job* job)
{
    const VehicleDriver* needed = NeededVehicle(job, nullptr);
    // Called even when none is needed, so that a pad lit earlier goes dark.
    LightOnlyPadOf(needed);
    if (!needed)
        return std::nullopt;
    DisableZoneHighlights();
    return PadOf(*needed);
}

HintController::Place HintController::GoalOfDriver(const Job* job, const VehicleDriver& vehicle)
{
    const VehicleDriver* needed = NeededVehicle(job, &vehicle);
    LightOnlyPadOf(needed);
    if (needed) {
        // The vehicle comes before the site: while its pad is the goal, the zone markers are out.
        DisableZoneHighlights();
        return PadOf(*needed);
    }
    return job ? job->nextPlace(vehicle) : std::nullopt;
}

HintController::Place HintController::Caterpillar() const
{
    const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver();
    // The order matters: the pad must exist before its parents are searched. If they hold no
    // VehicleStats, IsWithinReach gets null and refuses.
    if (!caterpillarBulldozerHighlight || Job::Find(MissionTypes::Demolition)->CanBeDoneWith(driven)
        || !IsWithinReach(caterpillarBulldozerHighlight->GetComponentInParents<VehicleStats>()))
        return std::nullopt;
    // The others are put out first; the other way round, this pad would go dark again if it were
    // also a vehicle's own highlight.
    LightOnlyPadOf(nullptr);
    caterpillarBulldozerHighlight->SetActive(true);
    return caterpillarBulldozerHighlight->Position();
}

void DescribeHintController(Engine::Types& types)
{
    types.Add<HintController>("HintController")
        .Base<Component>()
        .Field("caterpillarBulldozerHighlight", &HintController::caterpillarBulldozerHighlight);
}
