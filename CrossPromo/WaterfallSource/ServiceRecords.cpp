/*
 * Writes the requests, answers and event payloads of the ad server as JSON and tells the engine's
 * type registry which fields they have. ToString passes the whole record to the serializer, while
 * DescribeServiceRecords pairs members with their names; where the JSON key differs from the
 * member's name, As gives the key. A member added to one of these structs needs a line here to be
 * described too.
 */
#include "CrossPromo/WaterfallSource/ServiceRecords.h"

#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

std::string SignRequest::ToString() const
{
    return Json::SerializeToString(*this);
}

std::string SignResponse::ToString() const
{
    return Json::SerializeToString(*this);
}

void DescribeServiceRecords(Engine::Types& types)
{
    using As = SerializeToJsonAs;
    types.Add<SignRequest>("Halvern.CrossPromo.WaterfallSource.SignRequest")
        .Field("promotedAppId", &SignRequest::promotedAppId, As("promoted_app_id"))
        .Field("sourceAppId", &SignRequest::sourceAppId, As("source_app_id"))
        .Field("adUnit", &SignRequest::adUnit, As("ad_unit"))
        .Field("apiVersion", &SignRequest::apiVersion, As("api_version"))
        .Field("fidelityType", &SignRequest::fidelityType, As("fidelity_type"));
    // Here the app ids are keyed promoted_app and source_app, whereas SignRequest has
    // promoted_app_id and source_app_id, so the two lists can't be made from one.
    types.Add<SignResponse>("Halvern.CrossPromo.WaterfallSource.SignResponse")
        .Field("promotedAppId", &SignResponse::promotedAppId, As("promoted_app"))
        .Field("sourceAppId", &SignResponse::sourceAppId, As("source_app"))
        .Field("nonce", &SignResponse::nonce)
        .Field("signature", &SignResponse::signature)
        .Field("campaignId", &SignResponse::campaignId, As("campaign_id"))
        .Field("timestamp", &SignResponse::timestamp)
        .Field("adNetworkSourceIdentifier", &SignResponse::adNetworkSourceIdentifier);
    types.Add<PayloadBase>("Halvern.CrossPromo.WaterfallSource.PayloadBase")
        .Field("idfa", &PayloadBase::idfa, As("tracking_idfa"))
        .Field("idfv", &PayloadBase::idfv, As("tracking_idfv"))
        .Field("appId", &PayloadBase::appId, As("app_id"));
    // Base brings in the three fields described for PayloadBase. The member's name is no guide to
    // the key: adUnitType goes under placement_name and clickTrackingUrl under url.
    types.Add<EventPayload>("Halvern.CrossPromo.WaterfallSource.EventPayload")
        .Base<PayloadBase>()
        .Field("eventType", &EventPayload::eventType, As("event_type"))
        .Field("adUnitType", &EventPayload::adUnitType, As("placement_name"))
        .Field("promotedAppName", &EventPayload::promotedAppName, As("promoted_app_name"))
        .Field("promotedAppId", &EventPayload::promotedAppId, As("promoted_app_id"))
        .Field("promotedAppType", &EventPayload::promotedAppType, As("promoted_app_type"))
        .Field("clickTrackingUrl", &EventPayload::clickTrackingUrl, As("url"))
        .Field("assetUrl", &EventPayload::assetUrl, As("asset"));
}

} // namespace Halvern::CrossPromo
