#include "Engine/Types/Describe.h"

void DescribeShellProps(Engine::Types& types)
{
    DESCRIBE(DisableAfter);
    DESCRIBE(KinematicRigidbodyActivator);
    DESCRIBE(KinematicRigidbodyController);
    DESCRIBE(KnockablePost);
    DESCRIBE(Markers);
    DESCRIBE(SetLayer);
}
