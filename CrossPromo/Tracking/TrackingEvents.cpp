/*
 * Completes tracking addresses with what is known of the ad, the app and the device, and replaces
 * advertising identifiers in texts. Clicks and Impressions pass the ad's addresses to ProcessUrls,
 * which puts in the values of BuildReplaceMap and appends what AddParameter has gathered. Without
 * ad data both come out empty. The addresses in the ad data are never changed, so each call starts
 * from them anew.
 */
#include "CrossPromo/Tracking/TrackingEvents.h"

#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/Queues/AdData.h"
#include "Engine/Display/Display.h"
#include "Engine/Web/Web.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

void ReplaceAll(std::string& text, const std::string& placeholder, const std::string& value)
{
    // Goes on behind the inserted value, so a value that contains its own placeholder does not
    // keep the loop running. The placeholder must not be empty, as it would be found without end.
    for (std::size_t place = 0; (place = text.find(placeholder, place)) != std::string::npos; place += value.size())
        text.replace(place, placeholder.size(), value);
}

} // namespace

std::string WithoutAdvertisingId(std::string text)
{
    const auto* service = Core::GetService<CrossPromoService>();
    if (!service)
        return text;
    // Both are masked, since a text from some time ago may still hold the identifier that was
    // taken back.
    for (const std::string& id : {service->CachedAdvertisingId, service->ForgottenAdvertisingId()}) {
        if (!id.empty())
            ReplaceAll(text, id, "(advertising identifier)");
    }
    return text;
}

std::string WithPresentAdvertisingId(std::string text)
{
    const auto* service = Core::GetService<CrossPromoService>();
    // A text without the forgotten identifier comes back unchanged, as does any text while the
    // service is not there.
    if (service && !service->ForgottenAdvertisingId().empty())
        ReplaceAll(text, service->ForgottenAdvertisingId(), service->CachedAdvertisingId);
    return text;
}

std::shared_ptr<TrackingEvents> TrackingEvents::ForAd(std::shared_ptr<const AdData> data)
{
    using Utility::ReflectionUtility;
    const auto types = ReflectionUtility::GetInheritingTypes<TrackingEvents>();
    std::shared_ptr<TrackingEvents> events =
        ReflectionUtility::CreateInstance<TrackingEvents>(types.empty() ? nullptr : types.front());
    // The data is handed over only now because CreateInstance is given nothing but the type.
    if (events)
        events->SetAdData(std::move(data));
    return events;
}

// For an asset without ad data: ProcessUrls appends both parameters, while Clicks and Impressions
// stay empty.
TrackingEvents::TrackingEvents(const std::string& assetId, const std::string& assetOriginalName)
{
    AddParameter(AssetIdParam, assetId);
    AddParameter(AssetUnitFormatParam, assetOriginalName);
}

void TrackingEvents::SetAdData(std::shared_ptr<const AdData> data)
{
    adData = std::move(data);
    const Asset* video = adData->VideoAsset();
    if (!video)
        return;
    // A video without AssetInfo still gets both parameters, as "&af_ad_id=&af_ad=". An ad without
    // a video has returned above and gets neither.
    AddParameter(AssetIdParam, video->AssetInfo ? video->AssetInfo->assetId : "");
    AddParameter(AssetUnitFormatParam, video->AssetInfo ? video->AssetInfo->originalName : "");
}

// With campaign 42 and the asset parameters 7 and clip.mp4, "track?c={CAMPAIGN_ID}" becomes
// "track?c=42&af_ad_id=7&af_ad=clip.mp4", and "track" becomes "track?&af_ad_id=7&af_ad=clip.mp4".
std::vector<std::string> TrackingEvents::ProcessUrls(const std::vector<std::string>& urls) const
{
    const std::string parameters = AdditionalAssetParams();
    const Parameters replaceMap = BuildReplaceMap();
    std::vector<std::string> processed;
    for (std::string url : urls) {
        if (url.empty())
            continue;
        if (url.find('?') == std::string::npos) {
            url += "?";
        } else {
            // Values are escaped so that a space or "&" in a creative's name does not break up the
            // query.
            for (const auto& [placeholder, value] : replaceMap)
                ReplaceAll(url, placeholder, Engine::Web::Escape(value));
        }
        processed.push_back(url + parameters);
    }
    return processed;
}

void TrackingEvents::AddParameter(const std::string& key, const std::string& value)
{
    // A known key keeps its place and gets the new value; a new one goes to the end. The
    // parameters thus appear in the address in the order in which they were first added.
    const auto found = std::ranges::find(additionalAssetParams, key, &Parameters::value_type::first);
    if (found == additionalAssetParams.end())
        additionalAssetParams.emplace_back(key, value);
    else
        found->second = value;
}

std::vector<std::string> TrackingEvents::Clicks() const
{
    return adData ? ProcessUrls(adData->clickUrls) : std::vector<std::string>();
}

std::vector<std::string> TrackingEvents::Impressions() const
{
    return adData ? ProcessUrls(adData->impressionUrls) : std::vector<std::string>();
}

std::string TrackingEvents::AdditionalAssetParams() const
{
    std::string query;
    // Each pair brings its own "&", the first included, so the result can follow directly on an
    // existing query.
    for (const auto& [key, value] : additionalAssetParams)
        query += "&" + Engine::Web::Escape(key) + "=" + Engine::Web::Escape(value);
    return query;
}

TrackingEvents::Parameters TrackingEvents::BuildReplaceMap() const
{
    // Where the service or the ad is missing the value is an empty text, so the placeholder
    // disappears from the address instead of being sent as it stands.
    const auto* metadata = Core::GetService<Metadata::IApplicationMetadataService>();
    return {
        {"{SOURCE_APP_ID}", metadata ? metadata->StoreApplicationIdentifier() : ""},
        {"{CAMPAIGN_ID}", adData ? adData->campaignId : ""},
        {"{CREATIVE_ID}", adData ? adData->creativeId : ""},
        {"{DEVICE_MODEL}", Engine::Display::Screen().deviceModel},
        {"{REGION}", SystemLocaleProvider::RegionInfo().TwoLetterISORegionName},
        {"{CREATIVE_NAME}", adData ? adData->creativeName : ""},
    };
}

} // namespace Halvern::CrossPromo
