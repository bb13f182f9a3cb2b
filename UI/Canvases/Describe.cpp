#include "Engine/Types/Describe.h"

namespace Halvern::UI {

void DescribeCanvases(Engine::Types& types)
{
    DESCRIBE(SafeAreaStretch);
}

} // namespace Halvern::UI
