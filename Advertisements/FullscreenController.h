/*
 * Gives interstitial and rewarded units a shared base that announces when they cover the screen.
 * The constructor hooks into the unit's own WillShow and Finished events and passes them on
 * through AdvertisementsService::RaiseEvent, which is how banners learn to make way and to return.
 */
#pragma once

#include "Advertisements/AdvertisementsService.h"
#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/AdUnitController.h"
#include "Core/Services/Core.h"

#include <memory>

namespace Halvern::Advertisements {

// A unit whose advertisements cover the screen. It tells the other units before and after, ahead of all who listen to
// its events.
template<class T, class Interface, class Result>
class FullscreenController : public AdUnitController<T, Interface> {
public:
    FullscreenController()
        : appearing(this->WillShow().Subscribe([] { Tell<Events::FullscreenAdShownEvent>(); }))
        , leaving(this->Finished().Subscribe([](T&) { Tell<Events::FullscreenAdHiddenEvent>(); }))
    {
    }

protected:
    // The base class depends on template parameters, so its members are found only through this.
    std::shared_ptr<T> GetDefaultResult() override { return std::make_shared<Result>(this->currentPlacement); }

private:
    template<class TEvent>
    static void Tell()
    {
        // Looked up at each event rather than kept; while there is no service, the event is
        // dropped.
        if (auto* service = Core::GetService<AdvertisementsService>())
            service->RaiseEvent<TEvent>();
    }

    Engine::Subscription appearing;
    Engine::Subscription leaving;
};

class InterstitialController final
    : public FullscreenController<IInterstitialAdResult, IInterstitialController, InterstitialAdResult> { };

class RewardedController final : public FullscreenController<IRewardedAdResult, IRewardedController, RewardedAdResult> {
};

} // namespace Halvern::Advertisements
