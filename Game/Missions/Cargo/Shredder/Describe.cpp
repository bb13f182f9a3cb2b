/*
 * Registers the types of the shredder and the smelter with the engine.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsCargoShredder(Engine::Types& types)
{
    DESCRIBE(ConveyorBeltAnimation);
    DESCRIBE(ConveyorBeltPhysics);
    DESCRIBE(DestroyingMachineController);
    DESCRIBE(LoadingMaterialsAnimation);
    DESCRIBE(ShredderMaw);
    DESCRIBE(SmelterOreController);
}
