#include "Engine/Types/Describe.h"

void DescribeScreenKit(Engine::Types& types)
{
    DESCRIBE(BackButtonExitConfirm);
    DESCRIBE(EffectWrapper);
    DESCRIBE(EmptyWindow);
    DESCRIBE(KeyCap);
    DESCRIBE(LargerUpright);
    DESCRIBE(PriceTag);
    DESCRIBE(UIButton);
    DESCRIBE(WindowPace);
}
