/*
 * Registers the kit's widgets in one call, with UIBaseDialog ahead of UIConfirmation,
 * UICreateServer and UIPopup, which name it as their base.
 */
#include "Engine/Types/Describe.h"

void DescribeKitWidgets(Engine::Types& types)
{
    DESCRIBE(UIFadeImage);
    DESCRIBE(UIMessage);
    DESCRIBE(UIBaseDialog);
    DESCRIBE(UIPopup);
    DESCRIBE(UIConfirmation);
    DESCRIBE(UICreateServer);
    DESCRIBE(UIDraggableWindow);
    DESCRIBE(UIElementFaceCamera);
    DESCRIBE(UIClickable);
    DESCRIBE(KitUIClickable);
    DESCRIBE(UIDragAndDrop);
    DESCRIBE(UITooltip);
}
