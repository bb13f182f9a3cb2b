#include "Engine/Types/Types.h"

namespace Engine {

void DescribeVirtualCamera(Types& types);
void DescribeThirdPersonCamera(Types& types);
void DescribeOffsetCamera(Types& types);
void DescribeFreeLookCamera(Types& types);
void DescribeCameraBrain(Types& types);

void DescribeCameraRig(Types& types)
{
    DescribeVirtualCamera(types);
    DescribeThirdPersonCamera(types);
    DescribeOffsetCamera(types);
    DescribeFreeLookCamera(types);
    DescribeCameraBrain(types);
}

} // namespace Engine
