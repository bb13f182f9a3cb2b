#include "Engine/Types/Types.h"

namespace Engine {

void DescribeNavigationMesh(Types& types);
void DescribeNavigationAgent(Types& types);
void DescribeNavigationObstacle(Types& types);

void DescribeNavigation(Types& types)
{
    DescribeNavigationMesh(types);
    DescribeNavigationAgent(types);
    DescribeNavigationObstacle(types);
}

} // namespace Engine
