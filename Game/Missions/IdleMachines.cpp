/*
 * Moves parked machines and cars away when a mission is activated and whenever the player gets in
 * or out. ClearSite empties the bounds of the live mission's site, and ClearWayOfCar the
 * surroundings of a vehicle that was itself the goal. Both pass an area to SendHome, which spares
 * the machine he drives.
 */
#include "Game/Missions/IdleMachines.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Garage/GarageController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

namespace {

// Those within the place, or up to 3 m beside it. Trucks stay where he drives one.
void SendHome(const Engine::Bounds& place)
{
    constexpr float beside = 3; // Metres.
    const VehicleDriver* driven = VehicleDriver::CurrentVehicleDriver();
    const bool needsTrucks = driven && driven->transportingVehicleController;
    for (VehicleDriver* machine : Scenes::FindAll<VehicleDriver>()) {
        const Vector3 apart = machine->Object().Position() - place.center;
        // Height does not count. The extents are measured from the centre, so with 10 m a machine
        // is sent home up to 13 m away along each axis.
        const bool isThere =
            std::abs(apart.x) < place.extents.x + beside && std::abs(apart.z) < place.extents.z + beside;
        // One that he is just boarding does not know its driver yet.
        if (isThere && machine != driven && !(needsTrucks && machine->transportingVehicleController))
            machine->SetStartingPosition();
    }
}

void ClearSite()
{
    const MissionDetails* live = MissionController::LiveMission();
    const Job* job = live ? Job::Find(live->missionType) : nullptr;
    const auto* site =
        live && live->missionProgressInterface ? live->missionProgressInterface->GetComponent<Collider>() : nullptr;
    // On foot, or in a machine that cannot do the job, CanBeDoneWith is false and nothing is
    // moved.
    if (site && job && job->CanBeDoneWith(VehicleDriver::CurrentVehicleDriver()))
        SendHome(site->WorldBounds());
}

void ClearWayOfCar()
{
    constexpr float reach = 50; // Metres.
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    const VehicleSync* taken = player ? player->myVehicle() : nullptr;
    // Boarding any vehicle that the goal does not lead to clears nothing here.
    if (!taken || !MissionPath::LeadsTo(taken->Object()))
        return;
    const Vector3 start = taken->Object().Position();
    // SendHome adds its 3 m, so this is a box reaching 53 m along x and z, while the loop below
    // measures a true distance of 50 m.
    SendHome({start, {reach, reach, reach}});
    if (GarageController::Instance)
        GarageController::Instance->FetchCars(start, reach);
    // All others that anybody has left stand by themselves.
    for (const VehicleSync* car : Scenes::FindAll<VehicleSync>()) {
        // Spared are cars that were never used, those that hang below another object and those
        // with somebody at the wheel.
        if (car->wasUsed && !car->Object().Parent() && !car->IsDriverSeatTaken()
            && Distance(car->Object().Position(), start) < reach)
            Destroy(&car->Object());
    }
}

} // namespace

void IdleMachines::OnWake()
{
    // Both events are needed: he may already sit in the right machine when the mission starts, or
    // board it only afterwards.
    Listen(MissionController::OnMissionActivatedEvent(), [](int) { ClearSite(); });
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [](bool) {
        ClearSite();
        ClearWayOfCar();
    });
}

void DescribeIdleMachines(Engine::Types& types)
{
    types.Add<IdleMachines>("IdleMachines").Base<Component>();
}
