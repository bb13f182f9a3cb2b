/*
 * Describes the types of the Platform module to the engine, group by group: interfaces and
 * services, then tester pages, then the StandIn entries.
 */
#include "Platform/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribePlatform(Engine::Types& types)
{
    // Comes before the entries, so that they are added with the module already set.
    types.SetModule("Platform");
    DESCRIBE(Interfaces);
    DESCRIBE(ApplicationMetadata);
    DESCRIBE(AndroidAdvertisingIdService);
    DESCRIBE(AdvertisingIdentifierConsentView);
    DESCRIBE(UsercentricsConsentView);
    DESCRIBE(AndroidUsercentrics);
    DESCRIBE(ConsentService);
    DESCRIBE(AndroidFirebaseCrashlyticsService);
    DESCRIBE(AndroidFirebaseMessagingService);
    DESCRIBE(AppsFlyerListener);
    DESCRIBE(AppsFlyerService);
    DESCRIBE(FacebookService);
    DESCRIBE(AndroidNativePermissionsService);
    DESCRIBE(QuixSDK);

    DESCRIBE(ApplicationMetadataFoldout);
    DESCRIBE(FirebaseCrashlyticsFoldout);
    DESCRIBE(FacebookFoldout);
    DESCRIBE(FacadePages);

    // Order counts where the first described type is taken, as UsercentricsConsentView does for
    // its proxy: an earlier entry wins over these.
    DESCRIBE(AdvertisingIdStandIn);
    DESCRIBE(ConsentManagerStandIn);
    DESCRIBE(AttributionStandIn);
    DESCRIBE(FirebaseStandIns);
    DESCRIBE(PermissionsStandIn);
    DESCRIBE(SocialNetworkStandIn);
    DESCRIBE(AndroidStandIns);
}

} // namespace Halvern
