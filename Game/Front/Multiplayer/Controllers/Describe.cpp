/*
 * Puts the descriptions of the kit's controllers behind one call.
 */
#include "Engine/Types/Describe.h"

void DescribeKitControllers(Engine::Types& types)
{
    DESCRIBE(TPCameraController);
    DESCRIBE(TPCharacterController);
    DESCRIBE(ControllerSwitch);
}
