#include "Engine/Types/Describe.h"

namespace Halvern::UI {

void DescribeWindows(Engine::Types& types)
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

} // namespace Halvern::UI
