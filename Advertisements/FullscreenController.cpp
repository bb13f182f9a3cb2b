/*
 * Registers the interstitial and the rewarded controller, each with the ad unit interface of its
 * result type as base, so that a search for deriving classes finds them.
 */
#include "Advertisements/FullscreenController.h"

#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {

void DescribeFullscreenControllers(Engine::Types& types)
{
    types.Add<InterstitialController>("Halvern.Advertisements.InterstitialController")
        .Base<IAdUnitController<IInterstitialAdResult>>();
    types.Add<RewardedController>("Halvern.Advertisements.Rewarded.RewardedController")
        .Base<IAdUnitController<IRewardedAdResult>>();
}

} // namespace Halvern::Advertisements
