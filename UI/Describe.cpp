/*
 * Registers the types of the user interface group by group, after setting the module name for
 * them.
 */
#include "UI/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeUI(Engine::Types& types)
{
    types.SetModule("UI");
    DESCRIBE(Localization);
    DESCRIBE(Controls);
    DESCRIBE(Effects);
    DESCRIBE(Windows);
    DESCRIBE(Canvases);
    DESCRIBE(Service);
}

} // namespace Halvern
