/*
 * Runs DESCRIBE on the camera types in turn; a type without a line here is not described by this
 * function.
 */
#include "Engine/Types/Describe.h"

void DescribeShellCameras(Engine::Types& types)
{
    DESCRIBE(CameraAvoidance);
    DESCRIBE(CameraFollow);
    DESCRIBE(CameraManager);
    DESCRIBE(CameraParameters);
    DESCRIBE(CameraOrbital);
    DESCRIBE(DynamicResolution);
    DESCRIBE(FollowTransform);
    DESCRIBE(LockCamera);
    DESCRIBE(SeeThrough);
}
