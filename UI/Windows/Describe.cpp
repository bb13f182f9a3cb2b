/*
 * Gathers the type descriptions of the windows behind DescribeWindows, with Window and
 * FocusableWindow ahead of the types that name them as their base.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace UI {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(UIElement);
    DESCRIBE(Window);
    DESCRIBE(HudWindow);
    DESCRIBE(FocusableWindow);
    DESCRIBE(StandardWindow);
    DESCRIBE(FreeWindow);
    DESCRIBE(ModalWindow);
    DESCRIBE(PredefinedWindows);
}

} // namespace UI

void DescribeWindows(Engine::Types& types)
{
    UI::DescribeAll(types);
}

} // namespace Halvern
