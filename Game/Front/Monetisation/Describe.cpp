/*
 * Registers the monetisation types by passing one registry on to each component's describe
 * function and to those of two groups.
 */
#include "Engine/Types/Describe.h"

void DescribeMonetisation(Engine::Types& types)
{
    DESCRIBE(MonetisationOwnCrossPromotion);
    DESCRIBE(MonetisationBillboards);
    DESCRIBE(QuixPluginsBinding);
    DESCRIBE(GameplayInterstitials);
    DESCRIBE(EventSystemController);
    DESCRIBE(BannerController);
    DESCRIBE(InReviewObjectActivator);
    DESCRIBE(LocalNotificationStandIn);
    DESCRIBE(LocalNotificationBinding);
}
