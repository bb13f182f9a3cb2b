/*
 * Describes the types of the RemoteConfig module to the engine in one call. The module is named
 * first, then the DESCRIBE lines follow, grouped by feature. Such a line goes with a function like
 * DescribeGetDiffRequestPayload, which adds the types and their fields; a new one needs its own
 * line here.
 */
#include "RemoteConfig/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeRemoteConfig(Engine::Types& types)
{
    types.SetModule("RemoteConfig");
    DESCRIBE(RemoteConfigInterfaces);

    DESCRIBE(FirebaseService);
    DESCRIBE(AndroidFirebase);
    DESCRIBE(FirebaseAnalyticsStandIn);

    DESCRIBE(FirebaseRemoteConfigConfigNode);
    DESCRIBE(FirebaseRemoteConfigService);
    DESCRIBE(FetchStatus);
    DESCRIBE(AndroidFirebaseRemoteConfig);
    DESCRIBE(FirebaseRemoteConfigHandler);
    DESCRIBE(FirebaseRemoteConfigStandIn);

    DESCRIBE(WebConfiguratorConfigNode);
    DESCRIBE(GetDiffRequestPayload);
    DESCRIBE(WebConfiguratorService);
    DESCRIBE(WebConfiguratorRemoteConfigHandler);
    DESCRIBE(WebConfiguratorAndFirebaseRemoteConfigHandler);
    DESCRIBE(WebConfiguratorAttributionAdditionalDataSource);

    DESCRIBE(BusinessLogicConfigNode);
    DESCRIBE(BusinessLogicService);
    DESCRIBE(BusinessLogicAttributionAdditionalDataSource);

    DESCRIBE(UploadConfigDiffService);
    DESCRIBE(SecretTestMenu);
    DESCRIBE(TimeDiffPayload);
    DESCRIBE(WebConfiguratorPage);
    DESCRIBE(FirebasePages);
    DESCRIBE(BusinessLogicPage);
}

} // namespace Halvern
