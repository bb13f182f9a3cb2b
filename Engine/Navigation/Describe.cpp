#include "Engine/Types/Types.h"

namespace Engine {

void DescribeNavigationAgent(Types& types);

void DescribeNavigation(Types& types)
{
    DescribeNavigationAgent(types);
}

} // namespace Engine
