#pragma once

#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/AdUnitController.h"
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

class MoreGamesController final
    : public Advertisements::AdUnitController<IMoreGamesAdResult, ICrossPromoMoreGamesController> {
    std::shared_ptr<IMoreGamesAdResult> GetDefaultResult() override
    {
        return std::make_shared<MoreGamesResult>(currentPlacement);
    }
};

// None without a service or such a unit.
ICrossPromoMoreGamesController* GetCrossPromoMoreGamesController(Advertisements::IAdvertisementsService* service);

} // namespace Halvern::CrossPromo::AdvertisementsProvider
