/*
 * Registers the records exchanged with the cross-promotion server in the engine's type registry,
 * pairing each member with the name it has in the JSON. DescribeServerRecords is the way in and
 * calls the two helpers for the query and the click targets. Records are added from the inside
 * out, so a struct comes after those of its parts that are described here. A member added to one
 * of these structs needs its own Field line, as nothing here finds it by itself.
 */
#include "CrossPromo/WaterfallSource/ServerRecords.h"

#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

static void DescribeQuery(Engine::Types& types)
{
    using Resolution = CrossPromoScreenResolution;
    using Query = CrossPromoWaterfallQuery;
    // The registered names are plain strings and don't follow the C++ namespace, which has no
    // WaterfallSource in it. Renaming a struct does not change them.
    types.Add<Resolution>("Halvern.CrossPromo.WaterfallSource.CrossPromoScreenResolution")
        .Field("width", &Resolution::width)
        .Field("height", &Resolution::height);
    // The strings are the names that the server knows. A C++ member can be renamed freely as long
    // as its string stays.
    types.Add<Query>("Halvern.CrossPromo.WaterfallSource.CrossPromoWaterfallQuery")
        .Field("productId", &Query::productId)
        .Field("queueName", &Query::queueName)
        .Field("idfa", &Query::idfa)
        .Field("idfv", &Query::idfv)
        .Field("gaid", &Query::gaid)
        .Field("userCountry", &Query::userCountry)
        .Field("userRegion", &Query::userRegion)
        .Field("resolution", &Query::resolution)
        .Field("osType", &Query::osType)
        .Field("osVersion", &Query::osVersion)
        .Field("deviceMemory", &Query::deviceMemory)
        .Field("userAgent", &Query::userAgent)
        .Field("supportedClickTargets", &Query::supportedClickTargets)
        .Field("adUnits", &Query::adUnits)
        .Field("deviceModel", &Query::deviceModel);
}

static void DescribeClickTargets(Engine::Types& types)
{
    using AppStore = CrossPromoAppStoreClickTarget;
    using Web = CrossPromoWebTarget;
    using Android = CrossPromoAndroidTarget;
    using Target = CrossPromoClickTarget;
    // Of this target, ConvertToWaterfallEntry itself takes over just productPageId.
    types.Add<AppStore>("Halvern.CrossPromo.CrossPromoAppStoreClickTarget")
        .Field("url", &AppStore::url)
        .Field("useDefaultPage", &AppStore::useDefaultPage)
        .Field("appleId", &AppStore::appleId)
        .Field("productPageId", &AppStore::productPageId)
        .Field("ignoreWhitelist", &AppStore::ignoreWhitelist);
    types.Add<Web>("Halvern.CrossPromo.CrossPromoWebTarget")
        .Field("url", &Web::url)
        .Field("ignoreWhitelist", &Web::ignoreWhitelist);
    // One type serves the Google, Amazon and Samsung stores, so a field added here applies to all
    // three.
    types.Add<Android>("Halvern.CrossPromo.CrossPromoAndroidTarget")
        .Field("url", &Android::url)
        .Field("useDefaultPage", &Android::useDefaultPage)
        .Field("bundleId", &Android::bundleId)
        .Field("utmSource", &Android::utmSource)
        .Field("ignoreWhitelist", &Android::ignoreWhitelist);
    // Each target is optional in the struct, which lets a game be offered in some stores and not
    // in others.
    types.Add<Target>("Halvern.CrossPromo.CrossPromoClickTarget")
        .Field("appStore", &Target::appStore)
        .Field("web", &Target::web)
        .Field("googlePlay", &Target::googlePlay)
        .Field("amazonStore", &Target::amazonStore)
        .Field("samsungStore", &Target::samsungStore);
}

void DescribeServerRecords(Engine::Types& types)
{
    DescribeQuery(types);
    DescribeClickTargets(types);
    // adUnitFormat decides in QueueItemConversion.cpp which ad unit an asset can serve.
    types.Add<QueueAsset>("Halvern.CrossPromo.WaterfallSource.QueueAsset")
        .Field("url", &QueueAsset::url)
        .Field("adUnitFormat", &QueueAsset::adUnitFormat)
        .Field("assetId", &QueueAsset::assetId)
        .Field("originalName", &QueueAsset::originalName)
        .Field("size", &QueueAsset::size)
        .Field("isSplitScreen", &QueueAsset::isSplitScreen)
        .Field("isMoreGames", &QueueAsset::isMoreGames);
    // clickTarget and clickTargets differ by one letter but are separate fields, a text and a
    // struct. The conversion reads the second.
    types.Add<QueueItem>("Halvern.CrossPromo.WaterfallSource.QueueItem")
        .Field("productName", &QueueItem::productName)
        .Field("productId", &QueueItem::productId)
        .Field("assets", &QueueItem::assets)
        .Field("clickTarget", &QueueItem::clickTarget)
        .Field("clickTargets", &QueueItem::clickTargets)
        .Field("analytics", &QueueItem::analytics)
        .Field("creativeId", &QueueItem::creativeId)
        .Field("creativeName", &QueueItem::creativeName)
        .Field("deeplink", &QueueItem::deeplink);
    // The elements of queue are optional, so a missing item keeps its place in the list;
    // ConvertToWaterfallEntry answers it with a warning and none.
    types.Add<CrossPromoQueue>("Halvern.CrossPromo.WaterfallSource.CrossPromoQueue")
        .Field("adUnit", &CrossPromoQueue::adUnit)
        .Field("queue", &CrossPromoQueue::queue)
        .Field("selectorData", &CrossPromoQueue::selectorData);

    using Response = CrossPromoWaterfallResponse;
    types.Add<Response>("Halvern.CrossPromo.WaterfallSource.CrossPromoWaterfallResponse")
        .Field("productId", &Response::productId)
        .Field("productName", &Response::productName)
        .Field("waterfallId", &Response::waterfallId)
        .Field("queueName", &Response::queueName)
        .Field("queues", &Response::queues);
    // The two maps are separate, so a game that has a click target need not have analytics, and
    // the other way round.
    types.Add<MoreGamesResponse>("Halvern.CrossPromo.MoreGamesResponse")
        .Field("htmlUrl", &MoreGamesResponse::htmlUrl)
        .Field("clickTargets", &MoreGamesResponse::clickTargets)
        .Field("analytics", &MoreGamesResponse::analytics);
}

} // namespace Halvern::CrossPromo
