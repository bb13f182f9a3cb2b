/*
 * Turns the mean upgrade level into the bulldozer's work factor.
 */
#include "Game/Missions/Ground/VehicleBulldozer.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Ground/DrivenWork.h"

float VehicleBulldozer::BulldozerEffectiveness()
{
    // Without an upgrade controller the level counts as 0, which gives a factor of 1.
    return EffectivenessAt(UpgradeController::Instance ? UpgradeController::Instance->GetAvgUpgradeLevel(false) : 0);
}

void DescribeVehicleBulldozer(Engine::Types& types)
{
    types.Add<VehicleBulldozer>("VehicleBulldozer").Base<Component>();
}
