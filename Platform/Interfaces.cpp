/*
 * Registers the interfaces and enumerations of this module by name, without touching what
 * implements them. DescribeInterfaces leaves consent and attribution to two helpers and adds the
 * remaining services itself. The service interfaces name ICoreService as their base and carry
 * ServiceIdentifyingType, while plain contracts such as IConsentView have neither. Attribution,
 * messaging and crash reports also carry a mark that ties Core's start to their own.
 */
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IAttributionAdditionalDataSource.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentConsumer.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IConsentView.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseCrashlyticsService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Core/Services/Interfaces/INativePermissionsService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {

using Engine::Types;

static void DescribePrivacy(Types& types)
{
    using namespace Privacy;
    // The texts are written by hand beside the values, so a new enumerator needs its own pair here
    // to be known by name.
    types.AddEnumeration<ConsentType>("Halvern.Privacy.ConsentType",
        {{"None", ConsentType::None}, {"Legal", ConsentType::Legal},
            {"AdvertisingIdentifier", ConsentType::AdvertisingIdentifier}, {"All", ConsentType::All}});
    // Four states, not two: AndroidFirebaseCrashlyticsService, for one, acts on Granted and Denied
    // and leaves things alone for the others.
    types.AddEnumeration<ConsentStatus>("Halvern.Privacy.ConsentStatus",
        {{"Unknown", ConsentStatus::Unknown}, {"Granted", ConsentStatus::Granted}, {"Denied", ConsentStatus::Denied},
            {"Unavailable", ConsentStatus::Unavailable}});
    types.Add<IConsentConsumer>("Halvern.Privacy.IConsentConsumer").Interface();
    // An implementation ties itself to this in its own description, as UsercentricsConsentView
    // does through Base.
    types.Add<IConsentView>("Halvern.Privacy.IConsentView").Interface();
    // The mark sits on the interface and not on the implementation, in line with callers that ask
    // Core for IConsentService and never name a concrete class.
    types.Add<IConsentService>("Halvern.Privacy.IConsentService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
    types.Add<IAdvertisingIdService>("Halvern.Privacy.IAdvertisingIdService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
}

static void DescribeAttribution(Types& types)
{
    using namespace Attribution;
    types.AddEnumeration<ConversionStatus>("Halvern.Attribution.ConversionStatus",
        {{"Unspecified", ConversionStatus::Unspecified}, {"Received", ConversionStatus::Received},
            {"Failed", ConversionStatus::Failed}});
    types.AddEnumeration<AdRevenueMediation>("Halvern.Attribution.AdRevenueMediation",
        {{"VantorLevelPlay", AdRevenueMediation::VantorLevelPlay}, {"AppLovinMax", AdRevenueMediation::AppLovinMax},
            {"Custom", AdRevenueMediation::Custom}, {"Direct", AdRevenueMediation::Direct},
            {"Other", AdRevenueMediation::Other}});
    types.AddEnumeration<DeepLinkStatus>("Halvern.Attribution.DeepLinkStatus",
        {{"Unspecified", DeepLinkStatus::Unspecified}, {"Found", DeepLinkStatus::Found},
            {"NotFound", DeepLinkStatus::NotFound}, {"Error", DeepLinkStatus::Error}});
    types.Add<IAttributionAdditionalDataSource>("Halvern.Attribution.IAttributionAdditionalDataSource").Interface();
    // Names the plain data source as its base, so a type described under this one is a data source
    // as well. The base is added first.
    types
        .Add<IAttributionAdditionalDataSourceWithTimeout>(
            "Halvern.Attribution.IAttributionAdditionalDataSourceWithTimeout")
        .Base<IAttributionAdditionalDataSource>()
        .Interface();
    // With the second mark a failed start of this service counts as a failed start of Core. Put it
    // on an interface only if the game must not run without the service.
    types.Add<IAttributionService>("Halvern.Attribution.IAttributionService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
}

// What other modules know of this one.
void DescribeInterfaces(Types& types)
{
    DescribePrivacy(types);
    DescribeAttribution(types);
    types.Add<Metadata::IApplicationMetadataService>("Halvern.Metadata.IApplicationMetadataService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
    types.Add<Firebase::IFirebaseMessagingService>("Halvern.Firebase.IFirebaseMessagingService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
    // The mark holds for whichever implementation is in use, since it belongs to the interface.
    // What such a service needs beforehand is stated with the implementation, as RequiredServices
    // is for the Android one.
    types.Add<Firebase::IFirebaseCrashlyticsService>("Halvern.Firebase.IFirebaseCrashlyticsService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
    types.Add<Permissions::INativePermissionsService>("Halvern.Permissions.INativePermissionsService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
    // Has no failure mark: QuixSDK, for example, tests for a missing service and goes on without
    // it.
    types.Add<Social::IFacebookService>("Halvern.Social.IFacebookService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());
}

} // namespace Halvern
