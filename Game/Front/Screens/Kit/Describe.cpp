/*
 * Lists the classes of the shared screen kit for registration; each needs its own entry.
 */
#include "Engine/Types/Describe.h"

void DescribeScreenKit(Engine::Types& types)
{
    DESCRIBE(BackButtonExitConfirm);
    DESCRIBE(EffectWrapper);
    DESCRIBE(EmptyWindow);
    DESCRIBE(KeyCap);
    DESCRIBE(KeysInText);
    DESCRIBE(LargerUpright);
    DESCRIBE(PriceTag);
    DESCRIBE(UIButton);
    DESCRIBE(WindowPace);
}
