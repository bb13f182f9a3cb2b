/*
 * Passes the showing of the More Games page on to its controller, which does the work; tracking
 * parameters are dropped with a warning.
 */
#include "CrossPromo/WebViews/MoreGames.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WebViews/MoreGamesController.h"

namespace Halvern::CrossPromo {

std::shared_ptr<IAdInfo> MoreGames::DisplayedAdInfo() const
{
    Log::Warning("More Games do not support DisplayedAdInfo.");
    return AdBase::DisplayedAdInfo();
}

void MoreGames::AddTrackingParam(const std::string& /*key*/, const std::string& /*value*/)
{
    Log::Warning("More Games do not support additional parameters.");
}

void MoreGames::Show()
{
    if (isDestroyed)
        return Log::Warning("More Games ad is already destroyed, cannot reuse");
    // The cast throws std::bad_cast should another controller serve this unit. shared_from_this
    // needs the ad to be owned by a shared pointer, as the controller's GetAdForPlacement makes
    // it.
    if (auto* service = Core::GetService<CrossPromoService>())
        dynamic_cast<MoreGamesController&>(service->GetAdUnitController(Unit))
            .ShowMoreGames(std::static_pointer_cast<MoreGames>(shared_from_this()));
    else
        showFailed.Raise();
}

} // namespace Halvern::CrossPromo
