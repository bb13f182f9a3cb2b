#pragma once

#include "Engine/Types/TypeOf.h"

#include <string>
#include <utility>
#include <vector>

// What the locator reads from the descriptions of services:
//
//     types.Add<DataService>("Halvern.Data.DataService")
//         .Base<IDataService>()
//         .With(RequiredServices<IStagehandHostService>())
//         .With(InitializeAfterServices<ILoggerConfiguratorService>());
namespace Halvern {

// On an interface that has one implementation at most: the configuration may name it under the key, otherwise it is the
// default one.
struct ServiceTypeKey : Engine::Mark {
    ServiceTypeKey(std::string typeKey, std::string defaultType)
        : typeKey(std::move(typeKey))
        , defaultType(std::move(defaultType))
    {
    }
    std::string typeKey;     // A path in the configuration.
    std::string defaultType; // A full name; empty or unknown for none.
};

// On an interface: its implementation is known by it.
struct ServiceIdentifyingType : Engine::Mark { };

// On a service or its interface: a failure of its start ends the whole start.
struct FailCoreInitializationOnServiceInitializationFail : Engine::Mark { };

struct ServiceList : Engine::Mark {
    std::vector<const Engine::Type*> types;
};

struct RequiredServiceList : ServiceList { };
struct InitializeAfterServiceList : ServiceList { };

// On a service: these must be there exactly once, and start before it. An empty list is not the same as no mark: a
// service without the mark starts after all standard ones.
template<class... Services>
RequiredServiceList RequiredServices()
{
    RequiredServiceList list;
    list.types = {&Engine::TypeOf<Services>()...};
    return list;
}

// On a service: these start before it when they are there.
template<class... Services>
InitializeAfterServiceList InitializeAfterServices()
{
    InitializeAfterServiceList list;
    list.types = {&Engine::TypeOf<Services>()...};
    return list;
}

} // namespace Halvern
