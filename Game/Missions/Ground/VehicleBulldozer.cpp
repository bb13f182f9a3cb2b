#include "Game/Missions/Ground/VehicleBulldozer.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Ground/DrivenWork.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

float VehicleBulldozer::BulldozerEffectiveness()
{
    return EffectivenessAt(UpgradeController::Instance ? UpgradeController::Instance->GetAvgUpgradeLevel(false) : 0);
}

bool VehicleBulldozer::IsDriven()
{
    const VehicleDriver* machine = VehicleDriver::CurrentVehicleDriver();
    return machine && machine->Object().GetComponent<VehicleBulldozer>();
}

void DescribeVehicleBulldozer(Engine::Types& types)
{
    types.Add<VehicleBulldozer>("VehicleBulldozer").Base<Component>();
}
