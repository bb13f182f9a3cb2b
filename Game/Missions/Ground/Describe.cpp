/*
 * Gathers the type descriptions of the ground-work components under one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsGround(Engine::Types& types)
{
    DESCRIBE(BulldozerAreaController);
    DESCRIBE(BulldozerGround);
    DESCRIBE(BulldozerObject);
    DESCRIBE(BulldozerObstacleDemoliton);
    DESCRIBE(BulldozerTreaDemolition);
    DESCRIBE(BulldozingEffects);
    DESCRIBE(CompactorVehicleController);
    DESCRIBE(GroundWorkEffects);
    DESCRIBE(LooseGravel);
    // This names a group, not a type: it stands for DescribeMissionsGroundClearArea, which has its
    // own list.
    DESCRIBE(MissionsGroundClearArea);
    DESCRIBE(VehicleBulldozer);
    DESCRIBE(VehicleCompactor);
}
