#include "Core/Describe.h"

#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeTrees(Engine::Types& types);
void DescribeSerialization(Engine::Types& types);
void DescribeLoggerOutputs(Engine::Types& types);
void DescribeLoggerConfigurator(Engine::Types& types);
void DescribeConfiguration(Engine::Types& types);
void DescribeServices(Engine::Types& types);
void DescribeStagehandHostService(Engine::Types& types);
void DescribeActivityService(Engine::Types& types);
void DescribeInputService(Engine::Types& types);
void DescribeModuleInfo(Engine::Types& types);

void DescribeCore(Engine::Types& types)
{
    types.SetModule("Core");
    DescribeTrees(types);
    DescribeSerialization(types);
    DescribeLoggerOutputs(types);
    DescribeLoggerConfigurator(types);
    DescribeConfiguration(types);
    DescribeServices(types);
    DescribeStagehandHostService(types);
    DescribeActivityService(types);
    DescribeInputService(types);
    DescribeModuleInfo(types);
}

} // namespace Halvern
