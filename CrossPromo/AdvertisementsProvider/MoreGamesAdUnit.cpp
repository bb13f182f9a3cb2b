#include "CrossPromo/AdvertisementsProvider/MoreGamesAdUnit.h"

#include "Core/Advertisements/DescribeAdUnit.h"

namespace Halvern::CrossPromo {
namespace AdvertisementsProvider {

void MoreGamesController::OnAdEvent(const Advertisements::Events::FullscreenAdShownEvent& /*adEvent*/)
{
    auto* hideable = dynamic_cast<Advertisements::IHideableAdProvider*>(CurrentProvider());
    wasShown = hideable && State() == Advertisements::AdState::Showing;
    if (wasShown)
        hideable->Hide();
}

void MoreGamesController::OnAdEvent(const Advertisements::Events::FullscreenAdHiddenEvent& /*adEvent*/)
{
    if (std::exchange(wasShown, false))
        Show(currentPlacement);
}

ICrossPromoMoreGamesController* GetCrossPromoMoreGamesController(Advertisements::IAdvertisementsService* service)
{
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
