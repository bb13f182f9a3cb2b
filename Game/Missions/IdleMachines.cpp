#include "Game/Missions/IdleMachines.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

namespace {

void ClearSite()
{
    const MissionDetails* live = MissionController::LiveMission();
    const Job* job = live ? Job::Find(live->missionType) : nullptr;
    const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver();
    const auto* site =
        live && live->missionProgressInterface ? live->missionProgressInterface->GetComponent<Collider>() : nullptr;
    if (site && job && job->CanBeDoneWith(driven))
        IdleMachines::SendHome(
            site->WorldBounds(), driven->transportingVehicleController ? Trucks::Stay : Trucks::GoToo);
}

} // namespace

void IdleMachines::OnWake()
{
    Listen(MissionController::OnMissionActivatedEvent(), [](int) { ClearSite(); });
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [](bool) { ClearSite(); });
}

void IdleMachines::SendHome(const Engine::Bounds& place, Trucks trucks)
{
    constexpr float beside = 3; // Metres.
    for (VehicleDriver* machine : Scenes::FindAll<VehicleDriver>()) {
        const Vector3 apart = machine->Object().Position() - place.center;
        const bool isThere =
            std::abs(apart.x) < place.extents.x + beside && std::abs(apart.z) < place.extents.z + beside;
        // One that he is just boarding does not know its driver yet.
        if (isThere && machine != VehicleDriver::CurrentVehicleDriver()
            && (trucks == Trucks::GoToo || !machine->transportingVehicleController))
            machine->SetStartingPosition();
    }
}

void DescribeIdleMachines(Engine::Types& types)
{
    types.Add<IdleMachines>("IdleMachines").Base<Component>();
}
