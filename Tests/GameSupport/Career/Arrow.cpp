/*
 * Works out which place the hint arrow means, given only its direction. Candidates gathers the
 * places the current job may lead to, and Read picks the one whose direction is closest to the
 * arrow's. The last direction and goal are kept between calls, so an unchanged arrow gives the
 * same answer even though the player has moved on since. Read needs a living Player with an
 * IndicatorHintArrow below it.
 */
#include "Career/Arrow.h"

#include "Career/Me.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Hints/HideIndicatorZone.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

namespace {

// Null at any step, with no controller, no current job or a job of another kind, ends in null, so
// callers need a single check.
const ClearAreaController* Boulders()
{
    const MissionDetails* live = MissionController::Ins ? MissionController::Ins->GetCurrentMissionDetails() : nullptr;
    const SceneObject* site = live ? live->missionProgressInterface.Get() : nullptr;
    return site ? site->GetComponent<ClearAreaController>() : nullptr;
}

std::vector<Arrow::Goal> LitPads()
{
    std::vector<Arrow::Goal> goals;
    if (!VehiclesController::Instance)
        return goals;
    for (const Ref<VehicleDriver>& machine : VehiclesController::Instance->vehiclesDrivers) {
        if (machine && machine->inGameButtonHighlight->IsActiveInTree()) {
            // Each lit machine gives two goals, as the arrow may point at its highlight or at the
            // machine itself. Both name the machine to board.
            goals.push_back({machine->inGameButtonHighlight->Position(), machine});
            goals.push_back({machine->Object().Position(), machine});
        }
    }
    return goals;
}

// Its load is for the shredder, even where the site lies in the same direction.
bool IsFullTruckAtWork()
{
    const bool isLoading = MissionController::IsJobLive(MissionTypes::TransportRubble)
        || MissionController::IsJobLive(MissionTypes::TransportOre);
    const VehicleDriver* machine = Me::Machine();
    return isLoading && machine && machine->transportingVehicleController
        && machine->transportingVehicleController->IsFull();
}

std::vector<Arrow::Goal> Candidates()
{
    std::vector<Arrow::Goal> goals = LitPads();
    // Both may lie along the same street, but the work waits for the machine.
    if (!goals.empty() && !Me::Machine())
        return goals;
    // The list is never empty after this, which min in Read relies on: when the mission's place is
    // left out, a machine and the shredder both exist, and the next step adds the shredder.
    if (!IsFullTruckAtWork() || !DestroyingMachineController::Ins)
        goals.push_back({MissionPath::missionPosition()});
    if (Me::Machine() && DestroyingMachineController::Ins)
        goals.push_back({DestroyingMachineController::Ins->TargetPosition()});
    if (Me::Machine() && WarehouseController::Ins)
        goals.push_back({WarehouseController::Ins->TargetPosition()});
    if (const ClearAreaController* boulders = Boulders())
        goals.push_back({boulders->NextPlaceFor(Me::Body())});
    return goals;
}

} // namespace

std::optional<Arrow::Goal> Arrow::Read()
{
    const IndicatorHintArrow& arrow = *Player::Instance->Object().GetComponentInChildren<IndicatorHintArrow>(true);
    // Inside a hide zone the stored goal is returned as it is. Otherwise the answer is none, but
    // the stored goal stays and may be returned again later.
    if (!arrow.playerIndicator->IsActiveInTree())
        return HideIndicatorZone::IsInHideZone() && MissionController::Ins->IsMissionInitialized() ? goal
                                                                                                   : std::nullopt;
    // It looks only a few times a second, and is out of date in between.
    if (goal && direction == arrow.dir)
        return goal;
    direction = arrow.dir;

    const auto degreesOff = [this](const Goal& candidate) {
        // There it leads round corners.
        if (candidate.place == MissionPath::missionPosition())
            return Angle(direction, MissionPath::indicatorDirection());
        return Angle(direction, MissionPath::DirectionTo(candidate.place));
    };
    constexpr float tolerance = 20;
    // Of equally close candidates the first wins, so lit machines go before the mission's place.
    const Goal best = std::ranges::min(Candidates(), {}, degreesOff);
    // The closest is not good enough by itself: 12 degrees off is accepted, 25 gives none.
    goal = degreesOff(best) < tolerance ? std::optional(best) : std::nullopt;
    return goal;
}
