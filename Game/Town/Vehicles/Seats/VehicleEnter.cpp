/*
 * Puts the trigger on its own layer at the start and answers whether its car may be entered.
 */
#include "Game/Town/Vehicles/Seats/VehicleEnter.h"

#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

bool VehicleEnter::CanPlayerEnter() const
{
    // Without a car the answer is no.
    return vehicleSync && !vehicleSync->IsLocked();
}

void VehicleEnter::OnStart()
{
    Object().SetLayer(GameLayers::VehicleEnter);
}

void DescribeVehicleEnter(Engine::Types& types)
{
    types.Add<VehicleEnter>("VehicleEnterExit.VehicleEnter")
        .Base<Component>()
        .Field("VehicleSync", &VehicleEnter::vehicleSync);
}
