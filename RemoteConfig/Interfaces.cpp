/*
 * Describes three service interfaces to the type system, each with its name, ICoreService as a
 * base and the same two marks, by which a service is identified and its failure to initialize
 * fails the core.
 */
#include "Core/Services/Interfaces/IBusinessLogicService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeRemoteConfigInterfaces(Engine::Types& types)
{
    // The only one of the three that is also a consent consumer.
    types.Add<Firebase::IFirebaseService>("Halvern.Firebase.IFirebaseService")
        .Base<ICoreService>()
        .Base<Privacy::IConsentConsumer>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
    types.Add<Firebase::IFirebaseRemoteConfigService>("Halvern.Firebase.IFirebaseRemoteConfigService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
    types.Add<BusinessLogic::IBusinessLogicService>("Halvern.BusinessLogic.IBusinessLogicService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType())
        .With(FailCoreInitializationOnServiceInitializationFail());
}

} // namespace Halvern
