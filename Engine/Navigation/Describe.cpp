/*
 * Hands the descriptions of the navigation components to the types.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeNavigation(Types& types)
{
    DESCRIBE(NavigationMesh);
    DESCRIBE(NavigationAgent);
    DESCRIBE(NavigationObstacle);
}

} // namespace Engine
