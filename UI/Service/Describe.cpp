/*
 * Makes the types of the UI service known to the engine's type registry, through one call to
 * DescribeService.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace UI {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(UIConfigNode);
    DESCRIBE(UIService);
    DESCRIBE(UICommands);
    DESCRIBE(WindowGroup);
    DESCRIBE(PurgeableUIHierarchy);
}

} // namespace UI

void DescribeService(Engine::Types& types)
{
    UI::DescribeAll(types);
}

} // namespace Halvern
