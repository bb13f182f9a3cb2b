/*
 * Finds the controller of the more-games page within the advertisements service and registers the
 * types that make the page an ad unit there. The result type IMoreGamesAdResult is the key: the
 * lookup uses it to pick the controller, and the registration describes the unit by it.
 */
#include "CrossPromo/AdvertisementsProvider/MoreGamesAdUnit.h"

#include "Core/Advertisements/DescribeAdUnit.h"

namespace Halvern::CrossPromo {
namespace AdvertisementsProvider {

ICrossPromoMoreGamesController* GetCrossPromoMoreGamesController(Advertisements::IAdvertisementsService* service)
{
    // The cast also gives null when the service has no controller for this result type or has one
    // of another class, so callers have one case to check.
    return service ? dynamic_cast<ICrossPromoMoreGamesController*>(service->GetAdUnitController<IMoreGamesAdResult>())
                   : nullptr;
}

} // namespace AdvertisementsProvider

void DescribeMoreGamesAdUnit(Engine::Types& types)
{
    using namespace AdvertisementsProvider;
    const std::string space = "Halvern.CrossPromo.AdvertisementsProvider.";
    Advertisements::DescribeAdUnit<IMoreGamesAdResult>(types, space + "IMoreGamesAdResult", "CrossPromoMoreGames");
    types.Add<MoreGamesController>(space + "MoreGames.MoreGamesController")
        .Base<Advertisements::IAdUnitController<IMoreGamesAdResult>>();
}

} // namespace Halvern::CrossPromo
