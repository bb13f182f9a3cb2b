/*
 * Makes the random helpers of this folder known to the type registry, one DESCRIBE each.
 */
#include "Engine/Types/Describe.h"

void DescribeShellChance(Engine::Types& types)
{
    DESCRIBE(RandomChildActivator);
    DESCRIBE(RandomListVector3);
    DESCRIBE(RandomMaterial);
    DESCRIBE(RandomStartAnimation);
    DESCRIBE(RandomVector2);
    DESCRIBE(RandomVector3);
}
