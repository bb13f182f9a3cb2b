#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitController.h"
#include "Engine/Types/Types.h"

#include <concepts>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Advertisements {

// On the result interface of an ad unit.
struct AdUnitName : Engine::Mark {
    AdUnitName(std::string adUnitName, const Engine::Type& controllerType, const Engine::Type& providerType)
        : adUnitName(std::move(adUnitName))
        , controllerType(&controllerType)
        , providerType(&providerType)
    {
    }
    std::string adUnitName;
    const Engine::Type* controllerType; // IAdUnitController of the unit.
    const Engine::Type* providerType;   // IAdUnitProvider of the unit.
};

// Makes a kind of advertisement known. The service then finds the classes that serve it by their descriptions:
//
//     DescribeAdUnit<IMoreGamesAdResult>(types, "Halvern.CrossPromo.IMoreGamesAdResult", "CrossPromoMoreGames");
//     types.Add<MoreGamesController>("...").Base<IAdUnitController<IMoreGamesAdResult>>(); // One.
//     types.Add<MoreGamesProvider>("...").Base<IAdUnitProvider<IMoreGamesAdResult>>();     // Any number.
//
// The controller derives from AdUnitController. To serve a unit that exists, a module only describes a provider: with
// IAdUnitProvider<IRewardedAdResult> as its base it takes part in the rewarded ones.
//
// The pattern selector has one place for each kind of provider: ICrossPromoProvider, IBiddingProvider, and the
// mediation, which is any other. The first one described takes it; those behind it get no turn, and a warning says so.
template<std::derived_from<IAdResult> T>
void DescribeAdUnit(Engine::Types& types, std::string resultType, std::string adUnitName)
{
    types.Add<T>(std::move(resultType))
        .template Base<IAdResult>()
        .Interface()
        .With(AdUnitName(
            std::move(adUnitName), Engine::TypeOf<IAdUnitController<T>>(), Engine::TypeOf<IAdUnitProvider<T>>()));
    types.AddGeneric<IAdUnitController<T>>("Halvern.Advertisements.IAdUnitController`1", {&Engine::TypeOf<T>()})
        .template Base<IAdUnitControllerBase>()
        .Interface();
    types.AddGeneric<IAdUnitProvider<T>>("Halvern.Advertisements.IAdUnitProvider`1", {&Engine::TypeOf<T>()})
        .template Base<IAdUnitProviderBase>()
        .Interface();
}

// The result interfaces of all units that have a controller, in order of registration.
std::vector<const Engine::Type*> GetAdResultTypes();
// The name that people read; the plain name of the type when it has none.
std::string GetAdUnitName(const Engine::Type& resultType);

} // namespace Halvern::Advertisements
