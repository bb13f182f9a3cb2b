/*
 * Passes the type registry on to the descriptions of the wheel screen.
 */
#include "Engine/Types/Describe.h"

void DescribeWheelScreens(Engine::Types& types)
{
    DESCRIBE(SpinTheWheelWindow);
    DESCRIBE(WheelSpinner);
}
