#include "Advertisements/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeAdvertisements(Engine::Types& types)
{
    types.SetModule("Advertisements");
}

} // namespace Halvern
