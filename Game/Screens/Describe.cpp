#include "Engine/Types/Describe.h"

void DescribeScreens(Engine::Types& types)
{
    DESCRIBE(PlainHud);
    DESCRIBE(ScreenKit);
    DESCRIBE(PlayScreens);
    DESCRIBE(ScreenTexts);
}
