/*
 * Registers the component types of the shell's props with the engine.
 */
#include "Engine/Types/Describe.h"

void DescribeShellProps(Engine::Types& types)
{
    DESCRIBE(DisableAfter);
    DESCRIBE(KinematicRigidbodyActivator);
    DESCRIBE(KinematicRigidbodyController);
    DESCRIBE(Markers);
    DESCRIBE(SetLayer);
}
