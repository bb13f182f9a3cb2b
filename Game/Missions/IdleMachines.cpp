#include "Game/Missions/IdleMachines.h"

#include "Engine/Physics/Physics.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

void SendIdleMachinesHome(Vector3 plot, float radius, Trucks trucks)
{
    for (const Collider* collider : Physics::OverlapSphere(plot, radius, GameLayers::RoadUsers, Triggers::Ignore)) {
        VehicleDriver* machine = VehicleDriver::GetVehicleDriver(collider);
        // One that he is just boarding does not know its driver yet.
        if (machine && machine != VehicleDriver::CurrentVehicleDriver()
            && (trucks == Trucks::GoToo || !machine->transportingVehicleController))
            machine->SetStartingPosition();
    }
}
