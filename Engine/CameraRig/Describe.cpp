/*
 * Lists the camera types for description, the base VirtualCamera before those derived from it.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeCameraRig(Types& types)
{
    DESCRIBE(VirtualCamera);
    DESCRIBE(ThirdPersonCamera);
    DESCRIBE(OffsetCamera);
    DESCRIBE(FreeLookCamera);
    DESCRIBE(CameraBrain);
}

} // namespace Engine
