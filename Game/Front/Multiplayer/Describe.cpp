/*
 * Gathers the multiplayer kit's descriptions into one call; Companions, KitControllers and Drops
 * are themselves such lists from their own folders.
 */
#include "Engine/Types/Describe.h"

void DescribeMultiplayer(Engine::Types& types)
{
    DESCRIBE(Host);
    DESCRIBE(TemplateSettings);
    DESCRIBE(KitWidgets);
    DESCRIBE(BuildingMode);
    DESCRIBE(SlotMachine);
    DESCRIBE(KitHud);
    DESCRIBE(MasterServer);
    DESCRIBE(Account);
    DESCRIBE(Chat);
    DESCRIBE(KitControllers);
    DESCRIBE(Companions);
    DESCRIBE(Emotes);
    DESCRIBE(Bag);
    DESCRIBE(Drops);
}
