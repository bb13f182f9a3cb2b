/*
 * Gathers the descriptions of the multiplayer areas, so that one call registers them.
 */
#include "Engine/Types/Describe.h"

void DescribeMultiplayer(Engine::Types& types)
{
    DESCRIBE(Host);
    DESCRIBE(TemplateSettings);
    DESCRIBE(KitWidgets);
    DESCRIBE(KitHud);
    DESCRIBE(MasterServer);
    DESCRIBE(Chat);
    DESCRIBE(KitControllers);
    DESCRIBE(Emotes);
}
