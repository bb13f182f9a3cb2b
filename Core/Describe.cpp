#include "Core/Describe.h"

#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeLoggerOutputs(Engine::Types& types);

void DescribeCore(Engine::Types& types)
{
    types.SetModule("Core");
    DescribeLoggerOutputs(types);
}

} // namespace Halvern
