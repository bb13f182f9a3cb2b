#include "Engine/Types/Describe.h"

namespace Halvern::UI {

void DescribeService(Engine::Types& types)
{
    DESCRIBE(UIConfigNode);
    DESCRIBE(UIService);
    DESCRIBE(UICommands);
    DESCRIBE(WindowGroup);
    DESCRIBE(PurgeableUIHierarchy);
}

} // namespace Halvern::UI
