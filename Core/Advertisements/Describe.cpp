/*
 * Enters the contracts of the advertisement system in the engine's type registry and reads two
 * things back from it. DescribeAdvertisementContracts adds the interfaces, the three kinds of ad
 * units described here and the structures of the configuration. DescribeAdUnit puts an AdUnitName
 * mark on each result interface, and that mark joins the two halves: GetAdResultTypes uses it to
 * find the units that have a controller, GetAdUnitName to find the name for people. Neither lookup
 * keeps its result, so GetAdResultTypes sees only what has been described when it is called.
 */
#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "Core/Services/ServiceMarks.h"

namespace Halvern {
namespace Advertisements {

std::vector<const Engine::Type*> GetAdResultTypes()
{
    const Engine::Types& registry = Engine::Types::Registry();
    std::vector<const Engine::Type*> units = registry.Deriving(Engine::TypeOf<IAdResult>(), true);
    // Drops a result type without a mark, and one whose controller interface no described class
    // derives from. If nothing derives from IAdUnitController<IBannerAdResult>, for example, the
    // banner is left out although its result interface is described. The test for the mark has to
    // come first, as the second half reads through it.
    std::erase_if(units, [&](const Engine::Type* type) {
        const auto* unit = type->FindMark<AdUnitName>();
        return !unit || registry.Deriving(*unit->controllerType).empty();
    });
    return units;
}

std::string GetAdUnitName(const Engine::Type& resultType)
{
    // IRewardedAdResult carries a mark and gives "Rewarded"; IAdResult is described without one
    // and gives its short name.
    const auto* unit = resultType.FindMark<AdUnitName>();
    return unit ? unit->adUnitName : resultType.ShortName();
}

} // namespace Advertisements

void DescribeAdvertisementContracts(Engine::Types& types)
{
    using namespace Advertisements;
    // The trailing dot belongs to the prefix: the names below are appended directly.
    const std::string space = "Halvern.Advertisements.";
    // The pairs are written by hand. A new enumerator has no name in this description until it
    // gets a pair here, and a renamed one keeps its old text until that is changed too.
    types.AddEnumeration<AdState>(space + "AdState",
        {{"PreInitialization", AdState::PreInitialization}, {"Preparing", AdState::Preparing},
            {"PrepareFailed", AdState::PrepareFailed}, {"Ready", AdState::Ready}, {"WillShow", AdState::WillShow},
            {"Showing", AdState::Showing}, {"ShowFailed", AdState::ShowFailed}, {"Clicked", AdState::Clicked},
            {"Hidden", AdState::Hidden}, {"Finished", AdState::Finished}, {"Default", AdState::Default}});
    // The common result, controller and provider interfaces are described ahead of the units,
    // whose descriptions name them as their bases.
    types.Add<IAdResult>(space + "IAdResult").Interface();
    types.Add<IAdUnitControllerBase>(space + "IAdUnitControllerBase").Interface();
    types.Add<IAdUnitProviderBase>(space + "IAdUnitProviderBase").Interface();
    types.Add<IBiddingProvider>(space + "IBiddingProvider").Interface();
    types.Add<ICrossPromoProvider>(space + "ICrossPromoProvider").Interface();
    types.Add<IDummyProvider>(space + "IDummyProvider").Interface();
    types.Add<ISelector>(space + "ISelector").Interface();
    // One call adds three types: the result interface with its mark, and the controller and
    // provider interfaces made for it. The last text is the one that GetAdUnitName returns.
    DescribeAdUnit<IInterstitialAdResult>(types, space + "IInterstitialAdResult", "Interstitial");
    DescribeAdUnit<IRewardedAdResult>(types, space + "IRewardedAdResult", "Rewarded");
    DescribeAdUnit<IBannerAdResult>(types, space + "IBannerAdResult", "Banner");
    types.Add<IAdvertisementsService>(space + "IAdvertisementsService")
        .Base<ICoreService>()
        .Interface()
        .With(ServiceIdentifyingType());

    using CrossPromo::SelectorData;
    // This type has its full name written out, because it belongs to the cross promotion and not
    // under the prefix above.
    types.Add<SelectorData>("Halvern.CrossPromo.SelectorData")
        .Field("adUnit", &SelectorData::adUnit)
        .Field("defaultPattern", &SelectorData::defaultPattern)
        .Field("payerPatternOn", &SelectorData::payerPatternOn)
        .Field("payerPattern", &SelectorData::payerPattern)
        .Field("ecpmOn", &SelectorData::ecpmOn)
        .Field("ecpmThreshold", &SelectorData::ecpmThreshold)
        .Field("timeoutMs", &SelectorData::timeoutMs)
        .Field("loopPayerPattern", &SelectorData::loopPayerPattern)
        .Field("persistData", &SelectorData::persistData)
        .Field("useOpenRtbInNoFill", &SelectorData::useOpenRtbInNoFill)
        .Field("openRtbBidFloor", &SelectorData::openRtbBidFloor);

    // The field names are texts of their own and do not follow a renamed member. autoPrepare also
    // carries its former name, prepareOnStart, which belongs to the description as much as the
    // present one.
    types.Add<AdvertisementsAdUnitConfiguration>(space + "Configuration.AdvertisementsAdUnitConfiguration")
        .Field("adUnitName", &AdvertisementsAdUnitConfiguration::adUnitName)
        .Field("adUnitResultType", &AdvertisementsAdUnitConfiguration::adUnitResultType)
        .Field("selectorType", &AdvertisementsAdUnitConfiguration::selectorType)
        .Field("autoPrepare", &AdvertisementsAdUnitConfiguration::autoPrepare, Engine::FormerName("prepareOnStart"))
        .Field("autoPrepareOnFinished", &AdvertisementsAdUnitConfiguration::autoPrepareOnFinished)
        .Field("autoRetryOnPrepareFailed", &AdvertisementsAdUnitConfiguration::autoRetryOnPrepareFailed);
    // Two fields here have former names as well: timeoutPrepareAfter had no unit in its name, and
    // useDummyProviders did not say that it is about devices.
    types.Add<AdvertisementsConfigNode>(space + "Configuration.AdvertisementsConfigNode")
        .Base<ConfigNode>()
        .Field("adUnitConfigs", &AdvertisementsConfigNode::adUnitConfigs)
        .Field("bannerRefreshTimeMs", &AdvertisementsConfigNode::bannerRefreshTimeMs)
        .Field("timeoutPrepareAfterMs", &AdvertisementsConfigNode::timeoutPrepareAfterMs,
            Engine::FormerName("timeoutPrepareAfter"))
        .Field("useDummyProvidersOnDevice", &AdvertisementsConfigNode::useDummyProvidersOnDevice,
            Engine::FormerName("useDummyProviders"))
        .Field("enableSelectorLocking", &AdvertisementsConfigNode::enableSelectorLocking)
        .Field("destroyBannersOnFocusLost", &AdvertisementsConfigNode::destroyBannersOnFocusLost)
        .Field("debugProviderStateChanges", &AdvertisementsConfigNode::debugProviderStateChanges);
}

} // namespace Halvern
