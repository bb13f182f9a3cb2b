#include "Core/Describe.h"

#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeTrees(Engine::Types& types);
void DescribeServiceInterfaces(Engine::Types& types);
void DescribeSerialization(Engine::Types& types);
void DescribeLoggerOutputs(Engine::Types& types);
void DescribeLoggerConfigurator(Engine::Types& types);

void DescribeCore(Engine::Types& types)
{
    types.SetModule("Core");
    DescribeTrees(types);
    DescribeServiceInterfaces(types);
    DescribeSerialization(types);
    DescribeLoggerOutputs(types);
    DescribeLoggerConfigurator(types);
}

} // namespace Halvern
