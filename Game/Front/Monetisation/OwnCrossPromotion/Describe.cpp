/*
 * Registers the cross-promotion types, settings and components alike, with the registry it is
 * given.
 */
#include "Engine/Types/Describe.h"

void DescribeMonetisationOwnCrossPromotion(Engine::Types& types)
{
    DESCRIBE(DisplayAppCrossPromoInfo);
    DESCRIBE(DisplayAppCrossPromoConfig);
    DESCRIBE(DisplayAppPanel);
    DESCRIBE(DisplayAppButtonUI);
    DESCRIBE(CrosspromoController);
}
