/*
 * Runs the describing function of one canvas type after another; base types such as Graphic and
 * Selectable stand before Picture, Label and Toggle, which name them as base.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeCanvas(Types& types)
{
    DESCRIBE(LayoutRect);
    DESCRIBE(SafeArea);
    DESCRIBE(CanvasComponent);
    DESCRIBE(CanvasGroup);
    DESCRIBE(ClipMask);
    DESCRIBE(LayoutGroup);
    DESCRIBE(Font);
    DESCRIBE(Graphic);
    DESCRIBE(Picture);
    DESCRIBE(Label);
    DESCRIBE(WorldLabel);
    DESCRIBE(Selectable);
    DESCRIBE(Button);
    DESCRIBE(Toggle);
    DESCRIBE(Slider);
    DESCRIBE(TextField);
    DESCRIBE(ScrollArea);
}

} // namespace Engine
