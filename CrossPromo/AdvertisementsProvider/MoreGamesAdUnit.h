#pragma once

#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/AdUnitController.h"
#include "Core/Services/Interfaces/Advertisements/AdEvents.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"

#include <memory>

// The page of more games as a kind of advertisement of its own.
namespace Halvern::CrossPromo::AdvertisementsProvider {

class IMoreGamesAdResult : public Advertisements::IAdResult { };

class MoreGamesResult final : public Advertisements::AdResultBase<IMoreGamesAdResult> {
public:
    using AdResultBase::AdResultBase;
};

class ICrossPromoMoreGamesController : public Advertisements::IAdUnitController<IMoreGamesAdResult> { };

// Makes way for other advertisements that cover the screen, if its provider can hide, and comes back after them.
class MoreGamesController final
    : public Advertisements::AdUnitController<IMoreGamesAdResult, ICrossPromoMoreGamesController>,
      public Advertisements::Events::IAdEventHandler<Advertisements::Events::FullscreenAdShownEvent>,
      public Advertisements::Events::IAdEventHandler<Advertisements::Events::FullscreenAdHiddenEvent> {
public:
    void OnAdEvent(const Advertisements::Events::FullscreenAdShownEvent& adEvent) override;
    void OnAdEvent(const Advertisements::Events::FullscreenAdHiddenEvent& adEvent) override;

protected:
    std::shared_ptr<IMoreGamesAdResult> GetDefaultResult() override
    {
        return std::make_shared<MoreGamesResult>(currentPlacement);
    }

private:
    bool wasShown = false; // And hidden for another one.
};

// None without a service or such a unit.
ICrossPromoMoreGamesController* GetCrossPromoMoreGamesController(Advertisements::IAdvertisementsService* service);

} // namespace Halvern::CrossPromo::AdvertisementsProvider
