#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/Advertisements/IAdImpressionInfo.h"
#include "Core/Services/Interfaces/Advertisements/IAdUnitController.h"
#include "Engine/Types/TypeOf.h"

#include <concepts>
#include <memory>

namespace Halvern::Advertisements {

// Prepares and shows advertisements, one controller for each kind:
//
//     auto* rewarded =
//     AdvertisementsServiceExtensions::GetRewardedController(Core::GetService<IAdvertisementsService>());
//     rewarded->Show([](IRewardedAdResult& result) { Pay(result.WasRewarded()); }, "double_coins");
//
// Core/Advertisements/DescribeAdUnit.h tells how a module adds a provider or a kind of its own.
class IAdvertisementsService : public ICoreService {
public:
    // The controller of the unit with this result interface; none when there is no such unit. Starts the service if
    // nobody has.
    template<std::derived_from<IAdResult> T>
    IAdUnitController<T>* GetAdUnitController()
    {
        return dynamic_cast<IAdUnitController<T>*>(FindController(Engine::TypeOf<T>()));
    }
    virtual IAdUnitControllerBase* FindController(const Engine::Type& resultType) = 0;
    // A new one of the class that the configuration names for the unit. Throws when it names none that exists.
    virtual std::unique_ptr<ISelector> GetSelector(const Engine::Type& resultType) = 0;

    // For each advertisement of the mediation that brought money.
    virtual Engine::Event<const IAdImpressionInfo&>& AdImpression() = 0;
    // True before an interstitial or rewarded advertisement covers the screen, false after it.
    virtual Engine::Event<bool>& FullscreenAdShown() = 0;
};

// The controllers by name. None without a service or such a unit.
class AdvertisementsServiceExtensions {
public:
    static IInterstitialController* GetInterstitialController(IAdvertisementsService* service)
    {
        return Get<IInterstitialController, IInterstitialAdResult>(service);
    }
    static IRewardedController* GetRewardedController(IAdvertisementsService* service)
    {
        return Get<IRewardedController, IRewardedAdResult>(service);
    }
    static IBannerController* GetBannerController(IAdvertisementsService* service)
    {
        return Get<IBannerController, IBannerAdResult>(service);
    }

private:
    template<class Controller, class T>
    static Controller* Get(IAdvertisementsService* service)
    {
        return service ? dynamic_cast<Controller*>(service->GetAdUnitController<T>()) : nullptr;
    }
};

} // namespace Halvern::Advertisements
