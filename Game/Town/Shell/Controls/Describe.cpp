/*
 * Adds the descriptions of the on-screen controls to the engine's types.
 */
#include "Engine/Types/Describe.h"

void DescribeShellControls(Engine::Types& types)
{
    DESCRIBE(ColliderButton);
    DESCRIBE(GameInput);
    DESCRIBE(UIVirtualButton);
    DESCRIBE(UIVirtualJoystick);
    DESCRIBE(UIVirtualTouchZone);
}
