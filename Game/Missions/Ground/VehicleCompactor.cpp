/*
 * Turns the engine's upgrade level into the roller's work factor, for instance 2.5 at level 50.
 */
#include "Game/Missions/Ground/VehicleCompactor.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Ground/DrivenWork.h"

float VehicleCompactor::CompactorEffectiveness()
{
    return EffectivenessAt(UpgradeController::engineUpgradeLvl());
}

void DescribeVehicleCompactor(Engine::Types& types)
{
    types.Add<VehicleCompactor>("VehicleCompactor").Base<Component>();
}
