/*
 * Shows a full-screen page through the plug-in and guards against a plug-in that stays silent.
 * Show hands over the page and its contents, then starts a timer; OnAdExecuted, called by the
 * controller, by the timer or by Show itself when the plug-in can't be reached, settles whether
 * the ad appeared. Hiding takes effect a frame later, and clicks and impressions of single games
 * come with their own endpoints.
 */
#include "CrossPromo/WebViews/FullscreenAd.h"

#include "Core/Application/Platform.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WebViews/WebView.h"
#include "Engine/Web/Web.h"

#include <filesystem>

namespace Halvern::CrossPromo {
namespace {

std::string ToFileAddress(const std::string& path)
{
    std::string address = "file://";
    for (const std::filesystem::path& part : std::filesystem::path(path).relative_path())
        address += "/" + Engine::Web::Escape(part.string());
    return address;
}

Engine::Routine CallInNextFrame(std::function<void()> call)
{
    co_await Engine::NextFrame();
    call();
}

} // namespace

FullscreenAd::FullscreenAd(
    const FullscreenKind& kind, const std::shared_ptr<AdData>& adData, const std::string& placement)
    : AdBase(kind.adUnit, CrossPromo::DisplayedAdInfo::FromAdData(adData, placement))
    , kind(kind)
    , localHostAssetUrl(adData->LocalHostAssetUrl())
    , localContentAssetUrl(adData->LocalContentAssetUrl())
{
}

std::string FullscreenAd::Contents() const
{
    ContentMap contents;
    if (!localContentAssetUrl.empty())
        contents.emplace_back(VideoPlaceholder, ToFileAddress(localContentAssetUrl));
    contents.emplace_back(CrossPromoConfigNode::VideoPauseJsCallString, "\n");
    contents.emplace_back("$platform_name$", "googlePlay");
    return ToJson(contents);
}

void FullscreenAd::Show()
{
    if (!CanBeUsed())
        return;
    const std::string contents = Contents();
    Log::InfoFormat("[CP] Show {0} with id {1}. Host asset {2}. Contents:{3}.", kind.name, Identifier(),
        localHostAssetUrl, contents);
    if (facts->isMoreGames)
        Log::InfoFormat("[CP] MORE GAMES AS INTERSTITIAL DETECTED name = {0}", facts->displayName);
    const bool isAsked = CallPlugin([&] {
        const auto plugin = Engine::Bridge::Class(kind.pluginClass);
        plugin->Call(kind.showMethod, Identifier(), localHostAssetUrl, contents);
        plugin->Call("SetAdEventListener", std::make_shared<AndroidCallbackHandler>(adUnit));
    });
    if (isAsked)
        FailWithoutAnswer(std::static_pointer_cast<FullscreenAd>(shared_from_this()));
    else
        OnAdExecuted(false);
}

Engine::Task<> FullscreenAd::FailWithoutAnswer(std::shared_ptr<FullscreenAd> ad)
{
    co_await Engine::Delay(LongestPluginSilence);
    // The delay isn't called off when an answer comes; the flag decides once it is over. The
    // shared pointer keeps the ad alive so long.
    if (ad->hasAnswer)
        co_return;
    Log::WarningFormat("[CP] Nothing was heard of the {0} with id {1}.", ad->kind.name, ad->Identifier());
    ad->OnAdExecuted(false);
}

void FullscreenAd::OnAdExecuted(bool success)
{
    // A refusal is an answer too, so the timer won't report the failure a second time.
    hasAnswer = true;
    if (!success)
        return showFailed.Raise();
    Impress();
    shown.Raise();
}

void FullscreenAd::Click(const std::string& appId, const std::vector<std::string>& clickEndpoints)
{
    ClickAsync(shared_from_this(), appId, clickEndpoints);
}

void FullscreenAd::Impress(const std::string& /*appId*/, const std::vector<std::string>& impressionEndpoints)
{
    if (auto* service = Core::GetService<CrossPromoService>())
        service->ExecuteImpression(DisplayedAdInfo(), impressionEndpoints, true);
}

void FullscreenAd::HideWithResult(bool grantReward)
{
    auto* host = Core::StagehandHost();
    if (!host)
        return;
    // The controller drops its pointer right after this call, so the routine holds one of its own
    // until the next frame.
    host->StartRoutine(CallInNextFrame([ad = shared_from_this(), this, grantReward] {
        isDestroyed = true;
        // OnHidden comes first, so that a rewarded ad's GrantReward is already right when the
        // listeners of hidden ask.
        OnHidden(grantReward);
        hidden.Raise();
    }));
}

} // namespace Halvern::CrossPromo
