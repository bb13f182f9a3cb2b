/*
 * Gathers the descriptions of the screen kit, the play screens and their texts.
 */
#include "Engine/Types/Describe.h"

void DescribeScreens(Engine::Types& types)
{
    DESCRIBE(ScreenKit);
    DESCRIBE(PlayScreens);
    DESCRIBE(ScreenTexts);
}
