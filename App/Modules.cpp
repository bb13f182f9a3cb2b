#include "App/Modules.h"

#include "Engine/Describe.h"

void DescribeModules(Engine::Types& types)
{
    Engine::DescribeEngine(types);
}
