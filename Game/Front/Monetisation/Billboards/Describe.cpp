/*
 * Registers the types that the billboards are made of.
 */
#include "Engine/Types/Describe.h"

void DescribeMonetisationBillboards(Engine::Types& types)
{
    DESCRIBE(GadsmePlacement);
    DESCRIBE(GadsmeCrossPromoObject);
    DESCRIBE(GadsmeSceneObject);
    DESCRIBE(GadsmeBinding);
    DESCRIBE(MissionsAds);
}
