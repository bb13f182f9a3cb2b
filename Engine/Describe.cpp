#include "Engine/Describe.h"

#include "Engine/Types/Types.h"

namespace Engine {

void DescribeObjects(Types& types);
void DescribePhysics(Types& types);
void DescribeNavigation(Types& types);
void DescribeAnimation(Types& types);
void DescribeCameraRig(Types& types);
void DescribeRender(Types& types);
void DescribeCanvas(Types& types);
void DescribeSound(Types& types);
void DescribeInput(Types& types);

void DescribeEngine(Types& types)
{
    types.SetModule("Vantor");
    DescribeObjects(types);
    DescribePhysics(types);
    DescribeNavigation(types);
    DescribeAnimation(types);
    DescribeCameraRig(types);
    DescribeRender(types);
    DescribeCanvas(types);
    DescribeSound(types);
    DescribeInput(types);
}

} // namespace Engine
