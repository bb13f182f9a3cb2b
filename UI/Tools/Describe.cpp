/*
 * Gathers the type descriptions of the tools behind one call, DescribeTools.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace Utility {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(VisualElement);
}

} // namespace Utility

void DescribeTools(Engine::Types& types)
{
    Utility::DescribeAll(types);
}

} // namespace Halvern
