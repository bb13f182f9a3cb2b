/*
 * Describes the prop components to the type registry in one call, so a new one needs its line
 * here.
 */
#include "Engine/Types/Describe.h"

void DescribeShellProps(Engine::Types& types)
{
    DESCRIBE(DemolitionRigidbodyActivator);
    DESCRIBE(DemolitionRigidbodyController);
    DESCRIBE(DestroyObjects);
    DESCRIBE(DisableAfter);
    DESCRIBE(KinematicRigidbodyActivator);
    DESCRIBE(KinematicRigidbodyController);
    DESCRIBE(KnockablePost);
    // One function for all three marker classes.
    DESCRIBE(Markers);
    DESCRIBE(SetLayer);
}
