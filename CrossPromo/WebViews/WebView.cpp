/*
 * Carries ad events from the plug-in to the controller of their ad unit, and shields callers from
 * exceptions in the other direction. An AndroidCallbackHandler turns the bridge arguments into
 * text and queues HandOn on the main thread, which finds the controller and gives it the event.
 * ToJson writes the replacements for a page as text, and DescribeWebEvents registers the
 * structures that events carry.
 */
#include "CrossPromo/WebViews/WebView.h"

#include "Core/Host/ThreadUtility.h"
#include "Core/Serialization/JsonText.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {
namespace {

using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::ToText;

void HandOn(const Engine::Ref<CrossPromoService>& service, AdUnit adUnit, const std::string& adId,
    const std::string& eventId, const std::string& data)
{
    // Tested when the queued call runs, so a service that went away after the event arrived is
    // caught too.
    if (!service)
        return Log::InfoFormat("[CP] {0} event received, but the controller is not set!", adUnit);
    // The cast throws std::bad_cast unless the unit's controller also implements
    // IWebViewController.
    dynamic_cast<IWebViewController&>(service->GetAdUnitController(adUnit)).HandleAdEvent(adId, eventId, data);
}

} // namespace

std::string ToJson(const ContentMap& contents)
{
    std::string json;
    for (const auto& [placeholder, value] : contents) {
        // The brace takes the place of the comma before the first pair: a=1 and b=2 give
        // {"a":"1","b":"2"}.
        json += json.empty() ? '{' : ',';
        AppendEnquoted(json, placeholder);
        json += ':';
        AppendEnquoted(json, value);
    }
    return json + '}';
}

// A throw skips the rest of the calls, but those already made keep their effect.
bool CallPlugin(const std::function<void()>& calls)
{
    try {
        calls();
        return true;
    } catch (const std::exception& problem) {
        Log::ErrorFormat("[CP] The plug-in that shows ads has failed: {0}", problem.what());
        return false;
    }
}

AndroidCallbackHandler::AndroidCallbackHandler(AdUnit adUnit)
    : Object("com.thornlake.crosspromotion.WebViewAdEventListener",
          {{"OnAdEventReceived",
              [service = Engine::Ref(Core::GetService<CrossPromoService>()), adUnit](Arguments arguments) {
                  // The arguments become strings before the change of thread, so the queued call
                  // owns all that it needs.
                  Utility::ThreadUtility::ExecuteOnMainThread(
                      [service, adUnit, adId = ToText(Argument(arguments, 0)), eventId = ToText(Argument(arguments, 1)),
                          data = ToText(Argument(arguments, 2))] { HandOn(service, adUnit, adId, eventId, data); });
                  return Engine::Bridge::Value();
              }}})
{
}

void DescribeWebEvents(Engine::Types& types)
{
    const std::string space = "Halvern.CrossPromo.";
    types.Add<WebEventData>(space + "WebEventData")
        .Field("links", &WebEventData::links)
        .Field("platformId", &WebEventData::platformId);
    types.Add<WebAppImpressEvent>(space + "WebAppImpressEvent").Field("data", &WebAppImpressEvent::data);
    types.Add<MoreGamesClickCallbackData>(space + "MoreGamesClickCallbackData")
        .Field("type", &MoreGamesClickCallbackData::type)
        .Field("platformId", &MoreGamesClickCallbackData::platformId);
    types.Add<MoreGamesImpressionCallbackData>(space + "MoreGamesImpressionCallbackData")
        .Field("type", &MoreGamesImpressionCallbackData::type)
        .Field("platformIds", &MoreGamesImpressionCallbackData::platformIds);
}

} // namespace Halvern::CrossPromo
