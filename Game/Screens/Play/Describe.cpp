#include "Engine/Types/Describe.h"

void DescribePlayScreens(Engine::Types& types)
{
    DESCRIBE(LoadingWindow);
    DESCRIBE(ResourcesHUD);
}
