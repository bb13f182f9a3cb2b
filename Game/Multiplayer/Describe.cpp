#include "Engine/Types/Describe.h"

void DescribeMultiplayer(Engine::Types& types)
{
    DESCRIBE(KitWidgets);
}
