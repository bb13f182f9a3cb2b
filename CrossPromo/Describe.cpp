#include "CrossPromo/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeCrossPromo(Engine::Types& types)
{
    types.SetModule("CrossPromo");
}

} // namespace Halvern
