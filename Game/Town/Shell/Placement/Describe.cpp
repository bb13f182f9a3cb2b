/*
 * Passes the type registry to the placement components, with one line for each type.
 */
#include "Engine/Types/Describe.h"

void DescribeShellPlacement(Engine::Types& types)
{
    DESCRIBE(FollowTarget);
    DESCRIBE(LookAt);
    DESCRIBE(OffsetPositionController);
    DESCRIBE(SkinnedSurfaceScatter);
    DESCRIBE(SnapToGround);
    DESCRIBE(TemplateInstancer);
    DESCRIBE(TemplatePlacer);
}
