/*
 * Registers InterestManagement as a kind of Component, with no fields of its own.
 */
#include "Engine/Network/InterestManagement.h"

#include "Engine/Types/Types.h"

namespace Engine {

void DescribeInterestManagement(Types& types)
{
    types.Add<InterestManagement>("InterestManagement").Base<Component>();
}

} // namespace Engine
