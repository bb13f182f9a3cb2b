/*
 * Reports clicks on ads to listeners and follows tracking links until one leads to a store.
 * CallTrackingUrls takes the links one after another within a common time limit, each through
 * HandleRedirectClickEvent, which follows redirects step by step. A link whose request fails is
 * cached; once a later request is answered, FireCachedRequests sends the cached ones again,
 * provided that there is a host to run it.
 */
#include "CrossPromo/Targets/ClickTarget.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "CrossPromo/Tracking/TrackingEvents.h"
#include "CrossPromo/WaterfallSource/WebAddress.h"
#include "Engine/Objects/World.h"
#include "Engine/Web/Web.h"

namespace Halvern::CrossPromo {
namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::milliseconds LongestWait{10'000}; // Of the user, for the store.
constexpr int MostRedirects = 20;

struct Statics {
    Engine::Event<const IAdInfo&> click;
};

} // namespace

Engine::Event<const IAdInfo&>& ClickTarget::Click()
{
    return Engine::World::Current().Room<Statics>().click;
}

Engine::Task<bool> ClickTarget::ExecuteClick(AdUnit, std::shared_ptr<IAdInfo> adInfo)
{
    Click().Raise(*adInfo);
    co_return true;
}

// The text and the list are not used: the event carries the ad info alone.
Engine::Task<bool> ClickTarget::ExecuteClick(
    AdUnit, std::shared_ptr<IAdInfo> adInfo, std::string, std::vector<std::string>)
{
    Click().Raise(*adInfo);
    co_return true;
}

Engine::Task<std::string> ClickTarget::CallTrackingUrls(std::vector<std::string> urls)
{
    const auto end = Clock::now() + LongestWait;
    std::string storeUrl;
    for (std::size_t i = 0; i < urls.size(); i++) {
        // A slow one is heard out, and a silent one leaves half of the time to those after it.
        const bool isLast = i + 1 == urls.size();
        // With 10 seconds and three silent links, the first gets 5, the second 2.5 and the last
        // the remaining 2.5. All are called even after a store address is found; the first one
        // found is returned.
        const auto left = end - Clock::now();
        const std::string found = co_await HandleRedirectClickEvent(urls[i], isLast ? end : end - left / 2);
        if (storeUrl.empty())
            storeUrl = found;
    }
    co_return storeUrl;
}

Engine::Task<std::string> ClickTarget::HandleRedirectClickEvent(std::string url, Clock::time_point end)
{
    // The first request and up to 20 redirects, so 21 requests at most.
    for (int redirects = 0; redirects <= MostRedirects; redirects++) {
        const std::string shownUrl = WithoutAdvertisingId(url);
        if (!WebAddress::IsValid(url)) {
            Log::WarningFormat("[CP] A click leads to something that is no web page: {0}", shownUrl);
            co_return "";
        }
        // Rounded up and at least 1 ms, so that the timeout is not zero or negative once the end
        // has passed.
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now());
        const auto response = co_await Engine::Web::Fetch(
            {.address = url, .timeout = std::max(left, std::chrono::milliseconds(1)), .followsRedirects = false});
        if (response.failure != Engine::Web::Failure::None) {
            Log::InfoFormat("[CP] Exception on httpClient.SendAsync in click tracking is likely caused by connectivity "
                            "issues. Exception: {0}",
                response.error);
            Log::InfoFormat("[CP] Cached a click tracking link: {0}", shownUrl);
            // The address of the step that failed, not the first one, so the steps before it are
            // not repeated. An error status such as 404 is an answer and is not cached.
            cachedRequests.AddRequest(url);
            co_return "";
        }
        if (Vantor::IStagehandHostService* host = Core::StagehandHost(); host && !resending.IsRunning())
            resending = host->StartRoutine(FireCachedRequests());
        if (response.status != 301 && response.status != 302) {
            if (response.status == 200)
                Log::InfoFormat(
                    "[CP] Click tracking succeeded with response code {0}. Url: {1}", response.status, shownUrl);
            else
                Log::WarningFormat(
                    "[CP] Click tracking failed with response code {0}. Url: {1}", response.status, shownUrl);
            co_return "";
        }
        url = response.redirect;
        // Checked before the next request, so a store address is returned, not fetched.
        if (MatchStoreUrl(url))
            co_return url;
    }
    Log::WarningFormat(
        "[CP] A click was sent on {0} times, and no further. Url: {1}", MostRedirects, WithoutAdvertisingId(url));
    co_return "";
}

Engine::Routine ClickTarget::FireCachedRequests()
{
    // Also takes what is cached while it runs, and ends when nothing is left.
    while (const auto url = cachedRequests.ConsumeRequest())
        co_await Engine::Web::Fetch({.address = WithPresentAdvertisingId(*url), .timeout = LongestWait});
}

} // namespace Halvern::CrossPromo
