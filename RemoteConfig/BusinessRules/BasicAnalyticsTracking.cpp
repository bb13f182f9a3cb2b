/*
 * Reports shown, filled, failed and clicked ads, the origin of the player and the kind of device,
 * mostly to Firebase. SetConfiguration settles which clicks Facebook and the attribution service
 * hear of, and passes remote values on to the device check. The service calls the other methods as
 * its subscriptions fire. ConversionDataReceived also stores the media source that the filters of
 * AdImpressionTracking read.
 */
#include "RemoteConfig/BusinessRules/BasicAnalyticsTracking.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Engine/Display/Display.h"
#include "RemoteConfig/BusinessRules/AdImpressionTracking.h"
#include "RemoteConfig/Values/FindInUpperCase.h"
#include "RemoteConfig/Values/RemoteKeys.h"

#include <cmath>

namespace Halvern::BusinessLogic {

using Attribution::IAttributionService;
using Firebase::FindInUpperCase;
using Firebase::IFirebaseService;
using Social::IFacebookService;

namespace {

// The result of Try is dropped, so a property that couldn't be set leaves no trace in the history.
void SetUserProperty(const std::string& name, const std::string& value)
{
    Core::Try<IFirebaseService>([&](auto& firebase) { firebase.SetUserPropertyString(name, value); });
}

// True if Firebase was there to take the event; callers write their history by it.
bool SendEvent(const char* name, const EventParameters& parameters)
{
    return Core::Try<IFirebaseService>([&](auto& firebase) { firebase.LogEvent(name, parameters); });
}

} // namespace

// The parameter hides the member of the same name and is empty once moved, so the body must not
// use it.
BasicAnalyticsTracking::BasicAnalyticsTracking(std::shared_ptr<BusinessLogicConfigNode> node)
    : node(std::move(node))
{
    if (!IsTablet() && Core::Try<IFirebaseService>([](auto& firebase) { firebase.LogEventOnce("no_tablet"); }))
        eventHistory.AddToHistory("firebase: no_tablet");
    // Gives the click flags their local settings before a first click can come.
    SetConfiguration(nullptr);
}

// Starts from the node's settings each time, so a key that has vanished from newer remote values
// falls back to the local setting instead of keeping its earlier remote one.
void BasicAnalyticsTracking::SetConfiguration(const Firebase::RemoteValues* remoteValues)
{
    mediationClicks.facebook = node->facebookMediationClickedEvents;
    mediationClicks.mmp = node->mmpMediationClickedEvents;
    crossPromotionClicks.facebook = node->facebookCrossPromotionClickedEvents;
    crossPromotionClicks.mmp = node->mmpCrossPromotionClickedEvents;
    if (!remoteValues || !node->importFirebaseConfig)
        return;
    for (const auto& [key, isOn] : {std::pair{RemoteKeys::TellsFacebookMediationClicks, &mediationClicks.facebook},
             {RemoteKeys::TellsMmpMediationClicks, &mediationClicks.mmp},
             {RemoteKeys::TellsFacebookPromotionClicks, &crossPromotionClicks.facebook},
             {RemoteKeys::TellsMmpPromotionClicks, &crossPromotionClicks.mmp}}) {
        // A key that is present rules both ways: "TRUE" turns the flag on, any other text turns it
        // off.
        if (const auto value = FindInUpperCase(*remoteValues, key))
            *isOn = value == "TRUE";
    }
    TrackHighPerformanceDevice(*remoteValues);
}

void BasicAnalyticsTracking::TrackHighPerformanceDevice(const Firebase::RemoteValues& remoteValues)
{
    // Without a device list, the earlier finding stands.
    if (const auto devices = remoteValues.find(RemoteKeys::StrongDevices); devices != remoteValues.end()) {
        const std::string& model = Engine::Display::Screen().deviceModel;
        // The model need only occur somewhere in the list's text. An empty model is ruled out
        // first, because find would report it at position 0 of any text.
        isHighPerformanceDevice = !model.empty() && devices->second.find(model) != std::string::npos;
    }
    if (!isHighPerformanceDevice)
        return;
    constexpr const char* name = "high_performance_device";
    Core::Try<IFirebaseService>([&](auto& firebase) { firebase.LogEventOnce(name); });
    // The defaults differ: with no key set, Facebook is told, but the attribution service waits
    // for an explicit "TRUE".
    if (FindInUpperCase(remoteValues, RemoteKeys::TellsFacebookStrongDevice) != "FALSE")
        Core::Try<IFacebookService>([&](auto& facebook) { facebook.LogEvent(name); });
    if (FindInUpperCase(remoteValues, RemoteKeys::TellsMmpStrongDevice) == "TRUE")
        Core::Try<IAttributionService>([&](auto& attribution) { attribution.SendEvent(name); });
}

// A rewarded ad causes two events, "ad" and then "ad_video". If the first can't be sent, the
// second isn't tried and the history stays as it is.
void BasicAnalyticsTracking::TrackAdDisplay(const std::string& adType, const std::string& placement)
{
    if (!SendEvent("ad", {{"ad_type", adType}, {"ad_location", placement}}))
        return;
    if (adType == "rewarded")
        SendEvent("ad_video", {{"ad_location", placement}});
    eventHistory.AddToHistory("ad: " + adType + " - " + placement);
}

// Unlike displays and failures, a fill leaves a history line even when Firebase couldn't be
// reached.
void BasicAnalyticsTracking::TrackAdFill(const std::string& adType)
{
    const bool isSent = SendEvent("ad_fill", {{"ad_type", adType}});
    eventHistory.AddToHistory(isSent ? "ad_fill: " + adType : "No firebase service.");
}

void BasicAnalyticsTracking::TrackAdFail(const std::string& adType, const std::string& placement)
{
    if (SendEvent("ad_fail", {{"ad_type", adType}, {"ad_location", placement}}))
        eventHistory.AddToHistory("ad_fail: " + adType + " - " + placement);
}

// The chosen set brings its own event name, "cp_click" or "mediation_click". Facebook and the
// attribution service are served independently, each with its own history line.
void BasicAnalyticsTracking::TrackAdClick(bool isCrossPromotion)
{
    const ClickEvents& events = isCrossPromotion ? crossPromotionClicks : mediationClicks;
    if (events.facebook && Core::Try<IFacebookService>([&](auto& facebook) { facebook.LogEvent(events.name); }))
        eventHistory.AddToHistory(Format("facebook: {0}", events.name));
    if (events.mmp && Core::Try<IAttributionService>([&](auto& attribution) { attribution.SendEvent(events.name); }))
        eventHistory.AddToHistory(Format("mmp: {0}", events.name));
}

void BasicAnalyticsTracking::ConversionDataReceived(const Attribution::Parameters& conversionData)
{
    const auto find = [&](const char* key) {
        const auto found = conversionData.find(key);
        // Missing and empty values look the same to the code below, which skips both.
        return found == conversionData.end() ? std::string() : found->second;
    };
    if (const std::string status = find("af_status"); !status.empty()) {
        // Only the exact status "Non-organic" looks for a network. Any other status, or a missing
        // media_source, ends as "organic"; data without a status changes neither the property nor
        // the stored source.
        const std::string network = status == "Non-organic" ? find("media_source") : "";
        const std::string source = network.empty() ? "organic" : network;
        SetUserProperty("ad_network", source);
        SetMediaSource(source);
    }
    for (const auto& [property, key] : {std::pair{"campaign", "campaign"}, {"creative", "af_ad"}}) {
        if (const std::string value = find(key); !value.empty())
            SetUserProperty(property, value);
    }
}

// Only the Firebase property becomes "unknown"; the stored media source stays, so the revenue
// filters go on with the one they had.
void BasicAnalyticsTracking::ConversionDataFail(const std::string& error)
{
    Log::WarningFormat("{0} :: {1} :: Fail to received conversion data with error => {2}", "BasicAnalyticsTracking",
        "ConversionDataFail", error);
    SetUserProperty("ad_network", "unknown");
}

// The property holds "unknown" until ConversionDataReceived replaces it.
void BasicAnalyticsTracking::ConversionDataPending()
{
    SetUserProperty("ad_network", "unknown");
}

bool BasicAnalyticsTracking::IsTablet()
{
    constexpr double smallestTablet = 7; // Inches across.
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // The cast keeps fractions of an inch. A screen of 1080 by 1440 pixels at 360 dots per inch is
    // 3 by 4 inches, so 5 across and no tablet; 1200 by 1600 at 200 is 6 by 8, so 10 across and a
    // tablet.
    const auto inches = [&screen](int pixels) { return static_cast<float>(pixels) / screen.dotsPerInch; };
    return std::hypot(inches(screen.width), inches(screen.height)) >= smallestTablet;
}

} // namespace Halvern::BusinessLogic
