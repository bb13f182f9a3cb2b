/*
 * Passes the registry on to the classes that drive the vehicles, from engine effects to
 * controllers.
 */
#include "Engine/Types/Describe.h"

void DescribeMachines(Engine::Types& types)
{
    DESCRIBE(EngineEffects);
    DESCRIBE(SkidMarks);
    DESCRIBE(SteeringWheel);
    DESCRIBE(VehicleController);
    DESCRIBE(VehicleDriver);
    DESCRIBE(VehicleStats);
    DESCRIBE(VehiclesCaterpillar);
    DESCRIBE(VehiclesController);
}
