#include "CrossPromo/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace CrossPromo {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(Interface);
}

} // namespace CrossPromo

void DescribeCrossPromo(Engine::Types& types)
{
    types.SetModule("CrossPromo");
    CrossPromo::DescribeAll(types);
}

} // namespace Halvern
